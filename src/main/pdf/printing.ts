import { rmSync } from "node:fs";
import { mkdtemp, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { PrintedPage } from "../../core/pdf/pdfView";
import { describe } from "../../core/values/errors";
import type { Desktop } from "../desktop/desktop";
import type { OverPanel } from "../panel/panelWindow";
import { TemporaryFolder } from "../storage/leftovers";
import { printHTML } from "./printDocument";

/** Prints pages through the system's print dialog, one document at a time. */
export class Printing {
  private isUnderWay = false;

  constructor(
    private readonly desktop: Pick<Desktop, "folder" | "print">,
    private readonly overPanel: OverPanel,
    /** Name of the app's data folder, used to name temporary folders. */
    private readonly app: string,
  ) {}

  /** Returns an error message, or null if there was no error. */
  async print(title: string, pages: readonly PrintedPage[]): Promise<string | null> {
    if (this.isUnderWay) return "Could not print. Close the other print dialog first.";
    this.isUnderWay = true;
    try {
      const problem = await this.withFolder(async folder => {
        const file = join(folder, "print.html");
        await writeFile(file, printHTML(title, pages), { mode: 0o600 });
        return this.overPanel(panel => this.desktop.print(title, file, panel));
      });
      return problem === null ? null : `Could not print. ${problem}`;
    } catch (error) {
      return `Could not print. ${describe(error)}`;
    } finally {
      this.isUnderWay = false;
    }
  }

  /** Runs `work` with a private temporary folder, and deletes the folder afterwards. */
  private async withFolder<Outcome>(work: (folder: string) => Promise<Outcome>): Promise<Outcome> {
    const root = this.desktop.folder("temporary") ?? tmpdir();
    const folder = await mkdtemp(join(root, TemporaryFolder.print(this.app)));
    const remove = () => {
      try {
        rmSync(folder, { recursive: true, force: true });
        process.off("exit", remove);
      } catch {
        // Another program may still use the file. The app tries to delete the folder again when it exits.
      }
    };
    process.on("exit", remove);
    try {
      return await work(folder);
    } finally {
      remove();
    }
  }
}
