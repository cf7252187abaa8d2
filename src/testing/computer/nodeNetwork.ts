/*
 * Builds one network on `nodeFetch` and shares it with its transports.
 */
import { nodeFetch } from "../../main/desktop/browser/nodeFetch";
import { Network } from "../../main/http/network";

export const nodeNetwork = new Network(nodeFetch);
export const { fetchTransport, fetchStreamTransport } = nodeNetwork;
