/*
 * Plays twelve MoneyDays, seeds 100 to 111, and prints the checkout that a seller had at each
 * `startCheckout`. A day fails only if it throws or takes longer than 60 seconds.
 */
import { afterEach, beforeEach, test, vi } from "vitest";
import { MoneyDay } from "../../testing/badDay/moneyDay";
beforeEach(() => void vi.useFakeTimers({ now: Date.UTC(2026, 0, 15, 15) }));
afterEach(() => void vi.useRealTimers());
test.each(Array.from({length:12},(_,i)=>100+i))("day %i", async seed => {
  const day = new MoneyDay(seed) as any;
  const out: string[] = [];
  // Logs before passing the call on, so the line shows the checkout as it was before the intent
  // could change it.
  for (const s of day.sellers) { const send = s.send.bind(s); s.send = (n: string, ...a: any[]) => { if (n === "startCheckout") { const c = s.state.documents?.detail?.checkout; out.push(`${a[0]} ${c?.quoteID} msg=${c?.message} start=${JSON.stringify(c?.start)?.slice(0,90)} card=${c?.card?.stateTitle} notice=${c?.notice}`);} send(n, ...a); }; }
  await day.begin();
  for (let step = 0; step < 300; step += 1) await day.step();
  console.log(seed + "\n" + out.join("\n"));
}, 60000);
