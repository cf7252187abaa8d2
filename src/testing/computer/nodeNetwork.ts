import { nodeFetch } from "../../main/desktop/browser/nodeFetch";
import { Network } from "../../main/http/network";

/** As the app goes online on the browser's desktop. */
export const nodeNetwork = new Network(nodeFetch);
export const { fetchTransport, fetchStreamTransport } = nodeNetwork;
