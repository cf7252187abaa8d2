import type { LaunchItems, LoginItemSettings, LoginItemSettingsOptions, Settings } from "electron";
import { checkOptions } from "./known";

/** Programs that Windows starts at sign-in, by app ID. `enabled` is false if the user has switched the program off there. */
const entries = new Map<string, { readonly line: string; readonly enabled: boolean }>();

export function readLoginItems(id: string, options: LoginItemSettingsOptions): LoginItemSettings {
  checkOptions(options, ["path", "args"]);
  const { path = process.execPath, args = [] } = options;
  const own = programOf(path);
  const launchItems = [...entries].flatMap(([name, { line, enabled }]): LaunchItems[] =>
    programOf(line) === own ? [{ name, path: own, args: argumentsOf(line), scope: "user", enabled }] : [],
  );
  return {
    openAtLogin: entries.get(id)?.line === commandLine(path, args),
    launchItems,
    executableWillLaunchAtLogin: launchItems.some(({ enabled }) => enabled),
    // Fields for other systems.
    ...{ openAsHidden: false, wasOpenedAtLogin: false, wasOpenedAsHidden: false, restoreState: false },
    status: "not-registered",
  };
}

export function writeLoginItem(id: string, options: Settings): void {
  checkOptions(options, ["openAtLogin", "path", "args", "enabled"]);
  const { openAtLogin = false, path = process.execPath, args = [], enabled = true } = options;
  if (openAtLogin) entries.set(id, { line: commandLine(path, args), enabled });
  else entries.delete(id);
}

function commandLine(path: string, args: readonly string[]): string {
  return [path.replace(/^"(.*)"$/, "$1"), ...args].map(quoted).join(" ");
}

function quoted(text: string): string {
  return text === "" || /[ "\\\t]/.test(text) ? `"${text}"` : text;
}

/** Path of the program in a command line. Without quotes, the path ends at the first space. */
function programOf(line: string): string {
  return (/^"([^"]*)"/.exec(line)?.[1] ?? line.split(" ")[0] ?? "").toLowerCase();
}

/** Arguments in a command line. Omits arguments that begin with - or /, as Windows' list does. */
function argumentsOf(line: string): string[] {
  const rest = line.replace(/^("[^"]*"|\S+)\s*/, "");
  return rest.split(" ").filter(each => each !== "" && !/^(-|\/)/.test(each));
}
