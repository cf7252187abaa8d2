import type { WebSocket } from "ws";
import { decode } from "./page/codec";

/** Passes on the messages of a page. A damaged message, or one whose handling fails, is only logged. */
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
