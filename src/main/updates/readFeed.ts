import type { UpdateSystem } from "../../app/updates/updateSystem";
import { type Network, readLimited } from "../http/network";

const TIMEOUT = 30_000;
/**
 * Maximum bytes of the update feed. This is a hundred times the usual size, but keeps a wrong server from filling the
 * memory.
 */
const LARGEST_FEED = 64 * 1024;

export function readFeed(network: Network, url: string): ReturnType<UpdateSystem["readFeed"]> {
  const request = { url, method: "GET", headers: { "Cache-Control": "no-cache" }, timeout: TIMEOUT } as const;
  return network.exchange(request, undefined, async ({ status, body }) => {
    const bytes = await readLimited(body, LARGEST_FEED);
    return { status, text: new TextDecoder().decode(bytes ?? new Uint8Array()) };
  });
}
