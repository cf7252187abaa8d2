import { once } from "node:events";
import { connect, type Socket } from "node:net";
import { greet } from "./greeting";
import { type HandOffKey, newEndpoint, parseKey, readKeyFile } from "./handOffKey";
import { LineReader } from "./lineReader";

type Attempt = (connection: Socket, lines: LineReader) => Promise<unknown>;

/** Whether another copy of the app listens for this folder. */
export async function isOtherListening(folder: string, platform: NodeJS.Platform, deadline: number): Promise<boolean> {
  // Only this user's programs can listen in a private folder.
  if (platform !== "win32") return succeeds(newEndpoint(folder, platform), deadline, opens);
  // Anybody can open a pipe by the name in an old key. Taken for the app, it would keep the app from listening for good.
  const key = earlierKey(folder, platform);
  return key !== null && succeeds(key.endpoint, deadline, (connection, lines) => greet(connection, lines, key.secret));
}

function earlierKey(folder: string, platform: NodeJS.Platform): HandOffKey | null {
  try {
    return parseKey(readKeyFile(folder) ?? "", folder, platform);
  } catch {
    return null;
  }
}

function opens(connection: Socket): Promise<unknown> {
  return once(connection, "connect");
}

async function succeeds(endpoint: string, deadline: number, attempt: Attempt): Promise<boolean> {
  const connection = connect(endpoint);
  try {
    return Boolean(await attempt(connection, new LineReader(connection, deadline)));
  } catch {
    return false;
  } finally {
    connection.destroy();
  }
}
