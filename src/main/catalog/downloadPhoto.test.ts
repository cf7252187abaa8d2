/*
 * Runs downloadPhoto against a real HTTP server on this computer, to check the size limit, the
 * address check and the handling of redirects. Each test sets the server's answer before it
 * downloads, and the server keeps the requests it receives, so a test can also prove that none was
 * made.
 */
import { once } from "node:events";
import { createServer, type IncomingMessage, type RequestListener, type Server } from "node:http";
import type { AddressInfo } from "node:net";
import { afterEach, beforeEach, expect, test } from "vitest";
import { StorefrontPhotos } from "../../core/catalog/storefrontPhotos";
import { nodeNetwork } from "../../testing/computer/nodeNetwork";
import { downloadPhoto } from "./downloadPhoto";

const LIMIT = StorefrontPhotos.maxPhotoBytes;

let server: Server;
let shop: string;
let answer: RequestListener;
let requests: IncomingMessage[];

beforeEach(async () => {
  requests = [];
  server = createServer((request, response) => {
    requests.push(request);
    // The answer is looked up at each request, so a test can set it after the server has started.
    answer(request, response);
  }).listen(0, "127.0.0.1");
  // Port 0 lets the system pick a free port, which is known only once the server is listening.
  await once(server, "listening");
  shop = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
});
afterEach(() => {
  // The tests of oversized photos leave a response unfinished, and its connection would otherwise
  // keep the server from closing.
  server.closeAllConnections();
  server.close();
});

const download = () => downloadPhoto(nodeNetwork, new StorefrontPhotos(shop), `${shop}/b30.png`);

test("a photo of the largest size arrives whole", async () => {
  const photo = Buffer.alloc(LIMIT, "cabinet");
  answer = (_, response) => response.end(photo);
  const { status, data } = await download();
  expect([status, photo.equals(data)]).toEqual([200, true]);
  expect(requests[0]?.headers.accept).toBe("image/png,image/jpeg,image/webp");
});

test("another address isn't asked", async () => {
  const elsewhere = downloadPhoto(nodeNetwork, new StorefrontPhotos("https://shop.example"), `${shop}/b30.png`);
  await expect(elsewhere).rejects.toThrow("Photos come only from shop.example.");
  expect(requests).toEqual([]);
});

test("a redirect isn't followed", async () => {
  answer = (_, response) => response.writeHead(302, { Location: "/elsewhere.png" }).end();
  expect((await download()).status).toBe(302);
  expect(requests).toHaveLength(1);
});

test.each([
  { what: "announced", headers: { "Content-Length": LIMIT + 1 }, sent: 1 },
  { what: "sent", headers: {}, sent: LIMIT + 1 },
])("when too much is $what, the download hangs up without waiting for the rest", async ({ headers, sent }) => {
  // The response is written but never ended, so a download that waited for the end would time out.
  // The first case announces one byte too many but sends a single byte; the second sends the
  // excess without a length.
  answer = (_, response) => response.writeHead(200, headers).write(Buffer.alloc(sent));
  expect(await download()).toEqual({ status: 413, data: new Uint8Array() });
  await expect.poll(() => requests[0]?.socket.destroyed).toBe(true);
});
