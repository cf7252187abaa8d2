// Each export adds a feature's `ZohoRoutes` to the simulated Zoho.
export { emailRoutes } from "../records/messages";
export { booksRoutes } from "./zohoBooks";
export { catalogRoutes } from "./zohoCatalog";
export { crmRoutes } from "./zohoCRM";
export { customerRoutes } from "./zohoCustomers";
export { documentRoutes } from "./zohoDocuments";
export { estimateRoutes } from "./zohoEstimates";
