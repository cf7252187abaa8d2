import type { CDPSession, Frame, Page } from "playwright-core";

interface Value {
  readonly value?: unknown;
  readonly relatedNodes?: readonly { readonly backendDOMNodeId: number }[];
}

/** Node of Chromium's accessibility tree. */
interface TreeNode {
  readonly nodeId: string;
  readonly childIds?: readonly string[];
  readonly backendDOMNodeId?: number;
  readonly ignored: boolean;
  readonly role?: Value;
  readonly name?: Value;
  readonly description?: Value;
  readonly value?: Value;
  readonly properties?: readonly { readonly name: string; readonly value: Value }[];
}

/** Element that a screen reader announces, such as the button "Clear". */
export interface Spoken {
  readonly role: string;
  readonly name: string;
  readonly description: string;
  readonly value: string;
  /** True also for the active option of a focused list. */
  readonly hasFocus: boolean;
  /** Names of the surrounding elements, outermost first. */
  readonly within: readonly string[];
}

/** Everything that a screen reader finds on the page, in reading order. */
export async function spoken(page: Page | Frame): Promise<readonly Spoken[]> {
  const nodes = await tree(page);
  const byID = new Map(nodes.map(node => [node.nodeId, node]));
  const property = (node: TreeNode, name: string) => node.properties?.find(each => each.name === name)?.value;
  const focused = nodes.findLast(node => property(node, "focused")?.value === true);
  const [active] = (focused && property(focused, "activedescendant")?.relatedNodes) ?? [];
  const at = active?.backendDOMNodeId ?? focused?.backendDOMNodeId;

  function read(node: TreeNode, within: readonly string[]): readonly Spoken[] {
    const name = text(node.name);
    const inner = node.ignored || name === "" ? within : [...within, name];
    const children = (node.childIds ?? []).flatMap(id => byID.get(id) ?? []).flatMap(child => read(child, inner));
    if (node.ignored) return children;
    const said = { role: text(node.role), name, description: text(node.description), value: text(node.value) };
    return [{ ...said, hasFocus: at !== undefined && node.backendDOMNodeId === at, within }, ...children];
  }
  return nodes[0] ? read(nodes[0], []) : [];
}

function text(value: Value | undefined): string {
  return String(value?.value ?? "");
}

/** Returns a function that lists all announcements since this call. */
export async function listen(page: Page | Frame): Promise<() => Promise<readonly string[]>> {
  const heard = await page.evaluateHandle(() => {
    const texts: string[] = [];
    const observer = new MutationObserver(changes => {
      const regions = new Set(changes.map(({ target }) => (target as Element).closest?.("[role=status]")));
      for (const region of regions) if (region?.textContent) texts.push(region.textContent.trim());
    });
    observer.observe(document, { subtree: true, childList: true });
    return texts;
  });
  return () => heard.evaluate(texts => [...texts]);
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
  /^(button|checkbox|combobox|link|menuitem|option|radio|radiogroup|searchbox|slider|spinbutton|switch|tab|textbox|DisclosureTriangle)$/;
/** Roles that may share a name, because their group or position tells them apart. */
const CHOICES = /^(option|radio|tab)$/;

/** Problems for screen reader users: controls with the same name, missing names and repeated descriptions. */
export async function unclear(page: Page): Promise<readonly string[]> {
  const all = await spoken(page);
  const controls = all.filter(({ role }) => CONTROLS.test(role));
  const names = controls
    .filter(({ role }) => !CHOICES.test(role))
    .map(({ role, name, within }) => `${role} “${name}”${role === "button" ? "" : ` in ${within.at(-1)}`}`);
  const alike = new Set(names.filter((name, place) => names.indexOf(name) !== place));
  const twice = controls.filter(({ name, description }) => {
    const said = new Set(words(name));
    return description !== "" && words(description).every(word => said.has(word));
  });
  return [
    ...[...alike].map(name => `alike: ${name}`),
    ...all.flatMap(({ role, name, hasFocus }) =>
      hasFocus && (role === "generic" || name === "") ? [`no name or role for the focus: ${role} “${name}”`] : [],
    ),
    ...twice.map(({ role, name, description }) => `twice: ${role} “${name}”, “${description}”`),
  ];
}

function words(text: string): readonly string[] {
  return text.toLowerCase().match(/[^\s,·]+/g) ?? [];
}
