/*
 * Forces pseudo-classes through the browser's devtools protocol, so that many controls can show
 * hover, press and focus at the same time, without a pointer or keyboard.
 */
import type { Page } from "playwright-core";

/**
 * The keys must match the gallery's `data-look` values. A pressed control is also hovered, as
 * under a real pointer.
 */
const STATES = {
  hover: ["hover"],
  pressed: ["hover", "active"],
  focus: ["focus", "focus-visible"],
} as const;

/** Puts the gallery's controls into the state of their column: hovered, pressed or focused. */
export async function showLooks(page: Page): Promise<void> {
  const devtools = await page.context().newCDPSession(page);
  await devtools.send("DOM.enable");
  await devtools.send("CSS.enable");
  const { root } = await devtools.send("DOM.getDocument", { depth: 0 });
  for (const [look, states] of Object.entries(STATES)) {
    const selector = `[data-look="${look}"] :is(button, input, select)`;
    const { nodeIds } = await devtools.send("DOM.querySelectorAll", { nodeId: root.nodeId, selector });
    for (const nodeId of nodeIds) {
      await devtools.send("CSS.forcePseudoState", { nodeId, forcedPseudoClasses: [...states] });
    }
  }
}
