import { packager } from "../../../scripts/package/installer.mjs";

const { Format, NtExecutable, NtExecutableResource, Resource } = packager("resedit");
/** Memory address of a program's first section. */
const START = 0x1000;
/** Electron's fuses, which are settings inside its program file: marker, version, count and values. */
const FUSES = `dL7pKGdnNz796PbbjQWNKmHXBZaB9tsX\x01\x0810110001`;

/** Minimal Windows program, with only the parts of Electron that the packager reads. */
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
 * Windows library whose functions do nothing.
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
