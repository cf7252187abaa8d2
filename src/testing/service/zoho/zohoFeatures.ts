// The stand-in's Zoho is all that this file exports: a line for each feature's `ZohoRoutes`.
export { emailRoutes } from "../records/messages";
export { booksRoutes } from "./zohoBooks";
export { catalogRoutes } from "./zohoCatalog";
export { crmRoutes } from "./zohoCRM";
export { customerRoutes } from "./zohoCustomers";
export { documentRoutes } from "./zohoDocuments";
export { estimateRoutes } from "./zohoEstimates";
