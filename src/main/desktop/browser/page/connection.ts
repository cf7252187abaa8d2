/*
 * Connects the page to its own server, where replacing "http" also turns "https" into "wss".
 */
import { encode } from "./codec";
import type { DesktopMessage } from "./protocol";

export const socket = new WebSocket(new URL("socket", location.href).href.replace("http", "ws"));
socket.binaryType = "arraybuffer";

export function post(message: DesktopMessage): void {
  socket.send(encode(message));
}
