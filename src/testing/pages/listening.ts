import type { Page } from "playwright-core";

interface Value {
  readonly value?: unknown;
}

/** A node of the tree that Chromium gives to assistive technology. */
interface TreeNode {
  readonly nodeId: string;
  readonly parentId?: string;
  readonly ignored: boolean;
  readonly role?: Value;
  readonly name?: Value;
  readonly description?: Value;
  readonly value?: Value;
  readonly properties?: readonly { readonly name: string; readonly value: Value }[];
}

/** Something that is spoken, such as `{ role: "button", name: "Clear" }`. */
export interface Spoken {
  readonly role: string;
  readonly name: string;
  readonly value: string;
  /** The names of all that it is in, from the outside. */
  readonly within: readonly string[];
}

/** All that somebody who sees nothing is offered now, in its order. */
export async function spoken(page: Page): Promise<readonly Spoken[]> {
  const session = await page.context().newCDPSession(page);
  const { nodes } = (await session.send("Accessibility.getFullAXTree")) as { readonly nodes: readonly TreeNode[] };
  await session.detach();
  const byID = new Map(nodes.map(node => [node.nodeId, node]));
  const text = (value: Value | undefined) => String(value?.value ?? "");
  const within = (node: TreeNode): readonly string[] => {
    const parent = byID.get(node.parentId ?? "");
    if (!parent) return [];
    const name = parent.ignored ? "" : text(parent.name);
    return [...within(parent), ...(name === "" ? [] : [name])];
  };
  return nodes
    .filter(node => !node.ignored)
    .map(node => ({
      role: text(node.role),
      name: text(node.name),
      value: text(node.value),
      within: within(node),
    }));
}

const CONTROLS =
  /^(button|checkbox|combobox|link|menuitem|radiogroup|searchbox|slider|spinbutton|switch|textbox|DisclosureTriangle)$/;

/** Names that several controls have, so that nobody who listens can tell them apart. */
export async function alike(page: Page): Promise<readonly string[]> {
  const names = (await spoken(page))
    .filter(({ role }) => CONTROLS.test(role))
    .map(({ role, name, within }) => `${role} “${name}”${role === "button" ? "" : ` in ${within.at(-1)}`}`);
  return [...new Set(names.filter((name, place) => names.indexOf(name) !== place))];
}
