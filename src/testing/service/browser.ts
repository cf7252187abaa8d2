/**
 * Opens an address like a browser, with redirects and cookies. Returns the last link if it opens another program, or
 * null if a web page is shown.
 */
export async function browse(address: string, headers: Record<string, string> = {}): Promise<string | null> {
  const cookies = new Map<string, string>();
  for (let next = address; ; ) {
    const cookie = [...cookies].map(([name, value]) => `${name}=${value}`).join("; ");
    const answer = await fetch(next, { redirect: "manual", headers: { ...headers, cookie } });
    const text = await answer.text();
    for (const line of answer.headers.getSetCookie()) {
      const [, name = "", value = ""] = /^([^=]*)=([^;]*)/.exec(line) ?? [];
      cookies.set(name, value);
    }
    const location = answer.headers.get("Location");
    if (!location && !answer.ok) throw new Error(`The browser shows an error of ${next}: ${text}`);
    if (!location) return null;
    next = new URL(location, next).href;
    if (!next.startsWith("http")) return next;
  }
}
