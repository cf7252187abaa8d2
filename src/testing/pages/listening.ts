import type { CDPSession, Frame, Page } from "playwright-core";

interface Value {
  readonly value?: unknown;
  readonly relatedNodes?: readonly { readonly backendDOMNodeId: number }[];
}

/** A node of the tree that Chromium gives to assistive technology. */
interface TreeNode {
  readonly nodeId: string;
  readonly parentId?: string;
  readonly backendDOMNodeId?: number;
  readonly ignored: boolean;
  readonly role?: Value;
  readonly name?: Value;
  readonly value?: Value;
  readonly properties?: readonly { readonly name: string; readonly value: Value }[];
}

/** Something that a screen reader can say, such as the button "Clear". */
export interface Spoken {
  readonly role: string;
  readonly name: string;
  readonly value: string;
  /** The keyboard is there. */
  readonly hasFocus: boolean;
  /** The names of all that it is in, from the outside. */
  readonly within: readonly string[];
}

/** All that somebody who sees nothing is offered now, in its order. */
export async function spoken(page: Page | Frame): Promise<readonly Spoken[]> {
  const nodes = await tree(page);
  const byID = new Map(nodes.map(node => [node.nodeId, node]));
  const text = (value: Value | undefined) => String(value?.value ?? "");
  const property = (node: TreeNode, name: string) => node.properties?.find(each => each.name === name)?.value;
  const within = (node: TreeNode): readonly string[] => {
    const parent = byID.get(node.parentId ?? "");
    if (!parent) return [];
    const name = parent.ignored ? "" : text(parent.name);
    return [...within(parent), ...(name === "" ? [] : [name])];
  };
  const focused = nodes.findLast(node => property(node, "focused")?.value === true);
  const [active] = (focused && property(focused, "activedescendant")?.relatedNodes) ?? [];
  const at = active?.backendDOMNodeId ?? focused?.backendDOMNodeId;
  return nodes
    .filter(node => !node.ignored)
    .map(node => ({
      role: text(node.role),
      name: text(node.name),
      value: text(node.value),
      hasFocus: at !== undefined && node.backendDOMNodeId === at,
      within: within(node),
    }));
}

/** What the last region says is what was read out last: it is that of the uppermost sheet. */
export async function lastNews(page: Page | Frame): Promise<string> {
  const nodes = await tree(page);
  const region = nodes.findLast(({ role }) => role?.value === "status");
  const said = nodes.filter(({ parentId, role }) => parentId === region?.nodeId && role?.value === "StaticText");
  return said.map(({ name }) => String(name?.value ?? "")).join(" ");
}

async function tree(page: Page | Frame): Promise<readonly TreeNode[]> {
  const isFrame = "parentFrame" in page;
  const screen = isFrame ? page.page() : page;
  const own = isFrame
    ? await screen
        .context()
        .newCDPSession(page)
        .catch(() => null)
    : null;
  const session = own ?? (await screen.context().newCDPSession(screen));
  const frameId = isFrame && !own ? await frameID(session, page.url()) : undefined;
  const { nodes } = await session.send("Accessibility.getFullAXTree", frameId === undefined ? {} : { frameId });
  await session.detach();
  return nodes as readonly TreeNode[];
}

interface FrameNode {
  readonly frame: { readonly id: string; readonly url: string };
  readonly childFrames?: readonly FrameNode[];
}

async function frameID(session: CDPSession, url: string): Promise<string | undefined> {
  const all = ({ frame, childFrames = [] }: FrameNode): readonly FrameNode["frame"][] => [
    frame,
    ...childFrames.flatMap(all),
  ];
  const { frameTree } = await session.send("Page.getFrameTree");
  return all(frameTree).find(frame => frame.url === url)?.id;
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
