/*
 * Bundles `listPictures.ts` in memory and loads the result as a module into a page of the app. The
 * page's requests below `FOLDER` are answered from the built files by name; the same folder is the
 * base of the build, so parts that are loaded later are found there too.
 */
import { fileURLToPath } from "node:url";
import type { Page } from "playwright-core";
import { build, type Rolldown } from "vite";
import type { Pages } from "../pages";

const FOLDER = "/listPictures/";

/** Opens an empty page of the app that has `listPictures`, and nothing that the app's policy forbids. */
export async function listPicturesPage(pages: Pick<Pages, "open">): Promise<Page> {
  const files = await builtFiles();
  const { page } = await pages.open("painted", null, { bypassCSP: false });
  // Must be set before the script tag is added, whose request it answers. An unknown name gets an
  // empty script.
  await page.route(`**${FOLDER}**`, route => {
    const name = new URL(route.request().url()).pathname.slice(FOLDER.length);
    return route.fulfill({ contentType: "text/javascript", body: files.get(name) ?? "" });
  });
  await page.addScriptTag({ type: "module", url: `${FOLDER}page.js` });
  return page;
}

let built: Promise<ReadonlyMap<string, string>> | undefined;

function builtFiles() {
  // Keeps the promise and not its result, so that calls during the build share it.
  built ??= build({
    configFile: false,
    logLevel: "warn",
    publicDir: false,
    base: FOLDER,
    build: {
      write: false,
      target: "chrome130",
      modulePreload: false,
      rolldownOptions: {
        input: fileURLToPath(new URL("listPictures.ts", import.meta.url)),
        output: { entryFileNames: "page.js" },
      },
    },
  }).then(result => {
    const { output } = result as Rolldown.RolldownOutput;
    return new Map(output.map(file => [file.fileName, String(file.type === "chunk" ? file.code : file.source)]));
  });
  return built;
}
