import { packager } from "../../../scripts/package/installer.mjs";

const { Format, NtExecutable, NtExecutableResource, Resource } = packager("resedit");
/** Of a file's first section, in memory. */
const START = 0x1000;
/** In Electron's program: what marks their place, their version, how many there are, and how each is set. */
const FUSES = `dL7pKGdnNz796PbbjQWNKmHXBZaB9tsX\x01\x0810110001`;

/** As much of Electron's program as the packager looks at. */
export function electronProgram() {
  const program = NtExecutable.createEmpty(false, false);
  const resources = NtExecutableResource.from(program);
  const version = Resource.VersionInfo.createEmpty();
  version.setStringValues({ lang: 1033, codepage: 1200 }, { ProductName: "Electron" });
  version.outputToResourceEntries(resources.entries);
  resources.outputResource(program);
  program.setExtraData(Buffer.from(FUSES, "latin1"));
  return Buffer.from(program.generate());
}

/**
 * A library with functions of these names, and nothing in them.
 * @param {readonly string[]} functions In alphabetical order.
 */
export async function emptyLibrary(functions) {
  const count = functions.length;
  const places = START + 40;
  const names = places + 4 * count;
  const numbers = names + 4 * count;
  const texts = numbers + 2 * count;
  const textOf = (/** @type {readonly string[]} */ some) => some.map(name => `${name}\0`).join("");
  const data = await new Blob([
    Uint32Array.of(0, 0, 0, 0, 1, count, count, places, names, numbers),
    Uint32Array.from(functions, () => START),
    Uint32Array.from(functions.keys(), place => texts + textOf(functions.slice(0, place)).length),
    Uint16Array.from(functions.keys()),
    textOf(functions),
  ]).arrayBuffer();
  const library = NtExecutable.createEmpty(true, true);
  const info = { name: ".edata", virtualSize: data.byteLength, sizeOfRawData: 0, characteristics: 0x40000040 };
  library.setSectionByEntry(Format.ImageDirectoryEntry.Export, { info, data });
  return Buffer.from(library.generate());
}
