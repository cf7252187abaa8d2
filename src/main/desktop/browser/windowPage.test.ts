/*
 * Checks that a page which never opens its socket is reported as gone once, and that one which
 * opens it isn't. A real local server sends the page, then a fake clock passes the loading limit.
 */
import { mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, onTestFinished, test, vi } from "vitest";
import { WebSocket } from "ws";
import { WindowPage } from "./windowPage";

test.each([
  ["that ended while it loaded is gone", false, 1],
  ["that opened its socket is there", true, 0],
])("a page %s", async (_, isOpened, times) => {
  const pagesFolder = mkdtempSync(join(tmpdir(), "tessan-page-"));
  // The server inserts the script with the ticket after `<head>`, so the tag must exist.
  writeFileSync(join(pagesFolder, "index.html"), "<head></head>");
  const gone = vi.fn();
  const options = { kind: "notes", isPanel: true, pagesFolder, bridge: "", desktopOrigin: "http://127.0.0.1" };
  const page = new WindowPage(options, { key: () => false, message: () => {}, loading: () => {}, gone });
  await page.server.listen();
  onTestFinished(() => {
    page.server.close();
    rmSync(pagesFolder, { recursive: true });
  });

  // Must come before the fetch, which starts the loading timer. Other timer functions stay real.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  onTestFinished(() => void vi.useRealTimers());
  const html = await (await fetch(page.address)).text();
  if (isOpened) {
    const { socketAddress, origin } = page.server;
    const socket = new WebSocket(`${socketAddress}?${/data-ticket="(.*?)"/.exec(html)?.[1]}`, { origin });
    await new Promise(done => socket.on("open", done));
  }
  // 60 s is well past the 10 s limit.
  vi.advanceTimersByTime(60_000);
  expect(gone).toHaveBeenCalledTimes(times);
});
