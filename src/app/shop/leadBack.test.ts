/*
 * Checks that sentences saved up while the panel is hidden are shown one at a time, in the order
 * they were said, once it becomes visible.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { AppModel } from "../appModel";
import { Toast } from "../panel/toast";
import { LeadBack } from "./leadBack";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test("whoever comes back to the panel reads one thing after the other, good or bad", () => {
  const search = { panelVisible: false };
  const toast: Toast = new Toast(() => leadBack.follow());
  const app = { search, toast, covers: { hasSheetInSight: false } } as Pick<AppModel, "covers" | "search" | "toast">;
  const leadBack = new LeadBack(app, () => false);
  leadBack.say("Draft QT-1 created.", false);
  leadBack.say("Draft QT-2 created.", false);
  leadBack.say("QT-3 needs a look.");
  search.panelVisible = true;
  leadBack.follow();
  const read = [];
  // Running the timers ends the current toast, whose callback calls `follow`, so the next sentence
  // is already in `text` when the loop checks it.
  for (; toast.text !== null; vi.runOnlyPendingTimers()) read.push([toast.text, toast.isFailure]);
  expect(read).toEqual([
    ["Draft QT-1 created.", false],
    ["Draft QT-2 created.", false],
    ["QT-3 needs a look.", true],
  ]);
});
