import { expect, test } from "vitest";
import type { TransportRequest } from "../../core/http/transport";
import { SentWrites } from "./sentWrites";

test("a write is out until it has failed or been answered, and a read never is", async () => {
  let fail = () => {};
  const writes = new SentWrites(
    () =>
      new Promise((_, reject) => {
        fail = () => reject(new Error("The network is gone."));
      }),
  );
  const send = (method: TransportRequest["method"]) => writes.transport({ url: "", method, headers: {} });
  void send("GET");
  expect(writes.settled).toBeNull();
  const sent = send("PUT");
  const { settled } = writes;
  expect(settled).not.toBeNull();
  fail();
  await expect(sent).rejects.toThrow("The network is gone.");
  expect(writes.settled).toBeNull();
  await settled;
});
