/*
 * Lets the app save a quote package as a PDF, by giving `savePdf` the means to inflate data, ask
 * for a file and write it.
 */
import { writeFile } from "node:fs/promises";
import type { PackageFiles } from "../../app/quotePackage/packagePdf";
import type { RequestTable } from "../../core/bridge/intents";
import type { PackageRequests } from "../../core/quotePackage/packageView";
import { TessanError } from "../../core/values/errors";
import type { OverPanel, PanelSurroundings } from "../panel/panelWindow";
import { askForFile, PDF_FILE, whyNotWritten } from "../panel/saveDialog";
import { inflate } from "../pdf/inflate";

type Surroundings = Pick<PanelSurroundings, "app" | "desktop">;

export function packageRequests({ app, desktop }: Surroundings, overPanel: OverPanel): RequestTable<PackageRequests> {
  const files: PackageFiles = {
    inflate,
    save: async (pdf, name) => {
      const suggested = { title: "Save quote package", folder: "documents", name, type: PDF_FILE } as const;
      const file = await askForFile(desktop, overPanel, suggested);
      // Without a chosen file nothing is written, and false tells the caller so.
      if (file === null) return false;
      // The catch covers the writing alone. An error from the dialog passes through unchanged.
      await writeFile(file, pdf).catch(error => {
        throw TessanError.message(`Could not save the quote package. ${whyNotWritten(error)}`);
      });
      return true;
    },
  };
  return {
    savePackagePdf: () => {
      app.quotePackage.savePdf(files);
      // Answers without waiting for `savePdf`, so this reply says nothing about whether the file
      // was saved.
      return null;
    },
  };
}
