/*
 * Plays N MoneyDays from seed S on and prints the requests that the service handled, together with
 * the faults. N=3 and S=10 give seeds 10, 11 and 12; by default it plays 1 to 4.
 */
import { afterEach, beforeEach, test, vi } from "vitest";
import { MoneyDay } from "../../testing/badDay/moneyDay";
beforeEach(() => void vi.useFakeTimers({ now: Date.UTC(2026, 0, 15, 15) }));
afterEach(() => void vi.useRealTimers());
test.each(Array.from({length: Number(process.env.N ?? 4)}, (_, i) => i + Number(process.env.S ?? 1)))("day %i", async seed => {
  const day = new MoneyDay(seed);
  await day.begin();
  // Faults end the day early only if STOP is set. Otherwise all 300 steps run.
  for (let step = 0; step < 300 && !(process.env.STOP && day.faults.length); step += 1) await day.step();
  const { service } = day as any;
  const done: any = {};
  // Counts requests by route and action, leaving out routes that begin with GET or contain
  // "oauth".
  for (const d of service.done) if (!/^GET|oauth/.test(d.route)) { const k = d.route + " " + (d.body.action ?? d.body.path ?? ""); done[k] = (done[k] ?? 0) + 1; }
  if (day.faults.length) console.log(day.diary.slice(-12).join("\n"));
  console.log(seed, JSON.stringify(done), "\n" + day.faults.map((f:string)=>f.slice(0,300)).join("\n"));
}, 60000);
