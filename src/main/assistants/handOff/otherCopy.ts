import { once } from "node:events";
import { connect, type Socket } from "node:net";
import { greet } from "./greeting";
import { type HandOffKey, newEndpoint, parseKey, readKeyFile } from "./handOffKey";
import { LineReader } from "./lineReader";

type Attempt = (connection: Socket, lines: LineReader) => Promise<unknown>;

/** True if another running copy of the app already receives quotes from AI assistants. */
export async function isOtherListening(folder: string, platform: NodeJS.Platform, deadline: number): Promise<boolean> {
  // In a private folder, only this user's programs can listen.
  if (platform !== "win32") return succeeds(newEndpoint(folder, platform), deadline, opens);
  // Any program can open a pipe with the name from an old key. Without the handshake, the app would mistake it for
  // another copy, and never listen again.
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
