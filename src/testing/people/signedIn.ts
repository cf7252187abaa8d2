import type { AppModel } from "../../app/appModel";
import { PlandrelCredentialStore } from "../../app/plandrel/plandrelCredentialStore";
import type { Files } from "../../app/storage/files";
import { FileStorage } from "../../app/storage/persistence";
import type { Transport } from "../../core/http/transport";
import { MAKER } from "../../core/maker";
import type { PlandrelConnection } from "../../core/plandrel/plandrelConnection";
import { type JSONObject, stringifyJSON } from "../../core/values/json";
import { makeOrganization } from "../../core/zoho/organization";
import { secretBox } from "../../main/desktop/secretBox";
import { memoryFiles } from "../computer/memoryFiles";
import { MemoryService } from "../service/memoryService";
import type { Fields } from "../service/routes";
import { ZOHO, ZohoRecords } from "../service/zoho/zoho";
import { type TestSurroundings, testModel } from "./models";

const secrets = secretBox("Sam");
export const ORGANIZATION = makeOrganization(MAKER.organizationID, MAKER.company.name, "USD");

/** Data folder of a user who has signed in before. */
export function signedInFiles(connection: PlandrelConnection, files: Files = memoryFiles()): Files {
  const storage = new FileStorage("", files);
  new PlandrelCredentialStore(storage, secrets).save(connection);
  storage.write("preferences-v1.json", { organization: ORGANIZATION, catalogAssembly: "all" });
  return files;
}

/** App with a signed-in user. Unlike the real app, it sends requests to Zoho without a pause. */
export function signedInModel(files: Files, surroundings: TestSurroundings): AppModel {
  return testModel({ files, secrets, service: MAKER.service, requestInterval: 0, ...surroundings });
}

/** Service in memory. `read` answers the requests that read from Zoho, with an object or with JSON text. */
export function serviceAtHand(
  read: (query: Fields) => JSONObject | Promise<JSONObject | string>,
  zoho = new ZohoRecords(),
): Transport {
  const others = new MemoryService(zoho);
  return async (request, signal) => {
    const { pathname, searchParams } = new URL(request.url);
    if (`${request.method} ${pathname}` !== ZOHO) return others.transport(request, signal);
    const answer = await read(Object.fromEntries(searchParams));
    return { status: 200, text: typeof answer === "string" ? answer : stringifyJSON(answer), header: () => null };
  };
}
