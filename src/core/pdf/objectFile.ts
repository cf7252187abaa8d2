/** Part of a PDF file. Strings have one character for each byte. */
export type Part = string | Uint8Array;

/** Writes a PDF's objects and the table that locates them. The first object must be the root. */
export class ObjectFile {
  private readonly objects: (readonly Part[])[] = [];
  private readonly header: string;

  constructor(version: "1.4" | "1.7") {
    // These bytes tell other programs that the file is binary, not text.
    this.header = `%PDF-${version}\n%\xe2\xe3\xcf\xd3\n`;
  }

  /** Reserves an object number, so that other objects can refer to it before the object is written. */
  reserve(): number {
    return this.objects.push([]);
  }

  write(number: number, ...body: readonly Part[]): void {
    this.objects[number - 1] = [`${number} 0 obj\n`, ...body, "\nendobj\n"];
  }

  /** Returns the finished PDF. `information` is the number of the object with the title, if there is one. */
  bytes(information?: number): Uint8Array {
    const table = [`xref\n0 ${this.objects.length + 1}\n0000000000 65535 f \n`];
    let end = this.header.length;
    for (const parts of this.objects) {
      table.push(`${String(end).padStart(10, "0")} 00000 n \n`);
      for (const { length } of parts) end += length;
    }
    const title = information === undefined ? "" : ` /Info ${information} 0 R`;
    const trailer = `trailer\n<< /Size ${table.length} /Root 1 0 R${title} >>\nstartxref\n${end}\n%%EOF\n`;
    return joined([this.header, ...this.objects.flat(), ...table, trailer]);
  }
}

function joined(parts: readonly Part[]): Uint8Array {
  const bytes = new Uint8Array(parts.reduce((sum, { length }) => sum + length, 0));
  let end = 0;
  for (const part of parts) {
    if (typeof part !== "string") bytes.set(part, end);
    else for (let place = 0; place < part.length; place += 1) bytes[end + place] = part.charCodeAt(place);
    end += part.length;
  }
  return bytes;
}
