/*
 * Builds one installer in a temporary folder and examines the result from three sides: the
 * settings and checksum inside the program file, the registry paths in the uninstaller, and the
 * app itself, unpacked and started in the fake Electron. The tests share this build, which is made
 * before the first and deleted after the last. The whole group is skipped with a warning where
 * packaging tools are missing.
 */
import { execFile } from "node:child_process";
import { createHash } from "node:crypto";
import { mkdtempSync, readFileSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { fileURLToPath } from "node:url";
import { promisify } from "node:util";
import { afterAll, beforeAll, describe, expect, onTestFinished, test } from "vitest";
import { packager } from "../../../scripts/package/installer.mjs";
import { missingTools } from "../../../scripts/package/tools.mjs";
import { QuotingSetup } from "../../core/assistants/quotingSetup";
import { connectedAssistant } from "../computer/assistantClient";
import { startElectronApp } from "../electron/startElectronApp";
import { installerTexts } from "./installerTexts";

const PACK = fileURLToPath(new URL("pack.mjs", import.meta.url));
const RELEASE = { version: "0.17.0", build: "1675", revision: "0a1b2c3", preview: null, key: null };
/**
 * Character code of "1", since the program file stores its fuses as digits.
 */
const ON = 49;

const missing = missingTools();
if (missing.length > 0) console.warn(`The installer isn't tested here, since this is missing: ${missing.join(", ")}.`);

describe.skipIf(missing.length > 0)("the installer", () => {
  let folder: string;
  let archive: string;
  beforeAll(async () => {
    folder = mkdtempSync(join(tmpdir(), "tessan-package-"));
    archive = join(folder, "installer", "win-unpacked", "resources", "app.asar");
    // Runs in a process of its own, because the script sets environment variables and replaces a
    // method of the packager.
    await promisify(execFile)(process.execPath, [PACK, folder, JSON.stringify(RELEASE)]);
  });
  afterAll(() => rmSync(folder, { recursive: true }));

  test("its program runs only the archive beside it, or as Node.js", async () => {
    const program = join(folder, "installer", "win-unpacked", "Quorvel Tessan.exe");
    const { FuseV1Options, getCurrentFuseWire } = packager("@electron/fuses");
    const fuses = Object.entries(await getCurrentFuseWire(program));
    // Compares the complete list, so an additional fuse that is on fails the test just like a
    // missing one.
    expect(fuses.flatMap(([fuse, state]) => (state === ON ? [FuseV1Options[fuse]] : []))).toEqual([
      "RunAsNode",
      "EnableEmbeddedAsarIntegrityValidation",
      "OnlyLoadAppFromAsar",
      "GrantFileProtocolExtraPrivileges",
    ]);
    const { NtExecutable, NtExecutableResource } = packager("resedit");
    const { entries } = NtExecutableResource.from(NtExecutable.from(readFileSync(program)));
    const { bin } = entries.find(({ type }: { type: unknown }) => type === "INTEGRITY");
    // Hashes only the archive's header, not the whole file, so the expected value must come from
    // the raw header text.
    const value = createHash("sha256")
      .update(packager("@electron/asar").getRawHeader(archive).headerString)
      .digest("hex");
    expect(JSON.parse(Buffer.from(bin).toString())).toEqual([{ file: "resources\\app.asar", alg: "SHA256", value }]);
  });

  test("its uninstaller knows what the app enters in Windows", () => {
    // The file name is made of the version, build and revision in `RELEASE`, so it changes with
    // them.
    const texts = installerTexts(join(folder, "installer", "QuorvelTessan-0.17.0-1675-0a1b2c3-windows-x64.exe"));
    // The closing `\0` makes the text end here, so a longer path that merely begins like this
    // doesn't count.
    expect(texts).toContain("Software\\Microsoft\\Windows\\CurrentVersion\\Explorer\\StartupApproved\\Run\0");
    expect(texts).toContain("Software\\Classes\\com.quorvel.tessan\0");
  });

  test("the app in it starts, and so does its quoting server with the copied settings", async () => {
    const appFolder = join(folder, "app.asar");
    packager("@electron/asar").extractAll(archive, appFolder); // Only Electron can read files inside the archive.
    // Without a service, the fake Electron starts the app as an installed one.
    const app = await startElectronApp({ appFolder });
    onTestFinished(() => app.stop());
    await expect.poll(() => app.screen.inFront).toBe("Quorvel Tessan");
    app.chooseInTray("Settings…");
    await expect.poll(() => app.screen.inFront).toBe("Quorvel Tessan Settings");
    const settings = await app.page("settings");
    await settings.getByText("0.17.0 (1675)").waitFor();
    await settings.getByRole("button", { name: "Copy settings" }).click();
    await expect.poll(() => app.copied).toHaveLength(1);
    // The list holds exactly one text by now, so `join` returns it unchanged. The assistant gets
    // the server's settings from this text, as the button copied it.
    const assistant = await connectedAssistant(app.copied.join(), app.userFolder);
    expect(assistant.getServerVersion()).toMatchObject({ version: "0.17.0" });
    const { content } = await assistant.callTool({ name: "search_catalog", arguments: { query: "b30" } });
    // This user has no stored connection, so the expected answer is the fixed text for that case.
    // It still shows that the server starts and handles a call.
    expect(content).toEqual([{ type: "text", text: QuotingSetup.notConnected }]);
  });
});
