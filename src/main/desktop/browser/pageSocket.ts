import type { WebSocket } from "ws";
import { decode } from "./page/codec";

/** Hands on what a page sends. A message that can't be read or followed is dropped, and the app goes on. */
export function onMessage<Message>(socket: WebSocket, receive: (message: Message) => void): void {
  socket.binaryType = "arraybuffer";
  socket.on("message", (data, isBinary) => {
    try {
      receive(decode(isBinary ? (data as ArrayBuffer) : data.toString()) as Message);
    } catch (error) {
      console.error(error);
    }
  });
}
