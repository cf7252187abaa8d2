import type { Desktop, DesktopWindow } from "../../main/desktop/desktop";

/** Small app that logs every event of the desktop. */
export interface TestApp {
  readonly desktop: Desktop;
  readonly panel: DesktopWindow;
  readonly notes: DesktopWindow;
  /** Events as text, such as "panel focused", and unchanged messages from the pages. */
  readonly log: unknown[];
  /** Codes of keys that the app handles before its pages, such as "KeyK". */
  readonly takenKeys: string[];
  /** Unsaved work. The app doesn't quit while there is any. */
  readonly work: string[];
}

export async function startTestApp(desktop: Desktop, folder: string): Promise<TestApp> {
  const log: unknown[] = [];
  const takenKeys: string[] = [];
  const work: string[] = [];
  const note = (event: string) => () => void log.push(event);

  await desktop.begin(
    { name: "Test app", id: "test.app", folder },
    {
      secondStart: args => void log.push(["started again", ...args]),
      quitting: () => work.length > 0,
      ended: note("ended"),
      sessionEnding: note("session ending"),
      coloursChanged: note("colours changed"),
    },
  );

  const window = (kind: string, isPanel: boolean): DesktopWindow =>
    desktop.createWindow(
      {
        kind,
        title: kind,
        isPanel,
        width: 400,
        height: 300,
        minimumWidth: 200,
        minimumHeight: 100,
        background: "#fff",
      },
      {
        key({ code }) {
          log.push(`${kind} key ${code}`);
          return takenKeys.includes(code);
        },
        typed: note(`${kind} typed`),
        focused: note(`${kind} focused`),
        blurred: note(`${kind} blurred`),
        closing: note(`${kind} closing`),
        loaded: note(`${kind} loaded`),
        unresponsive: note(`${kind} stood still`),
        message: message => void log.push(message),
        request: async (name, args) => {
          if (name === "fail") throw new Error("It failed.");
          return [name, ...args];
        },
      },
    );
  return { desktop, log, takenKeys, work, panel: window("panel", true), notes: window("notes", false) };
}
