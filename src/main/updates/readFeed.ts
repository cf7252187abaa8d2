import type { UpdateSystem } from "../../app/updates/updateSystem";
import { exchange, readLimited } from "../http/fetchTransport";

const TIMEOUT = 30_000;
/** A hundred times a feed. Whoever answers in the site's place can't fill the memory. */
const LARGEST_FEED = 64 * 1024;

export const readFeed: UpdateSystem["readFeed"] = url =>
  exchange(
    { url, method: "GET", headers: { "Cache-Control": "no-cache" }, timeout: TIMEOUT },
    undefined,
    async ({ status, body }) => {
      const bytes = await readLimited(body, LARGEST_FEED);
      return { status, text: new TextDecoder().decode(bytes ?? new Uint8Array()) };
    },
  );
