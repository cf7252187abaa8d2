import { checkCancellation } from "../../core/http/http";
import type { Steps } from "../../core/http/steps";
import { describe, isCancellation, TessanError } from "../../core/values/errors";
import { type JSONObject, objectValue } from "../../core/values/json";
import type { Shape } from "../../core/values/shape";
import type { ZohoRegion } from "../../core/zoho/region";
import { inTurns } from "../http/inTurns";
import type { FileStorage } from "../storage/persistence";
import { type ListAge, savedAge } from "../zoho/listSync";

/** Folder of all saved customers, documents and options for quotes. Deleting the folder removes them together. */
export const DIRECTORIES = "Directories";
const ROWS_ON_A_LINE = 250;

export interface DirectorySnapshot<Row> extends ListAge {
  readonly organizationID: string;
  readonly region: ZohoRegion;
  /** Records, already sorted except for recently changed ones. This makes sorting at the next start faster. */
  readonly rows: readonly Row[];
  /** Additional data that was read together with the records, such as taxes. */
  readonly beside?: JSONObject;
}

/** Saves each list of records, such as the customers, in its own file of JSON lines. */
export class DirectoryStore {
  private readonly lastSaves = new Map<string, Promise<unknown>>();

  constructor(private readonly storage: FileStorage) {}

  /**
   * Null if nothing is saved for this organization, or if the file is damaged. The next sync downloads the records
   * again.
   */
  async load<Row>(
    name: string,
    isRow: Shape<Row>,
    { organizationID, region }: Pick<DirectorySnapshot<Row>, "organizationID" | "region">,
    signal: AbortSignal,
  ): Promise<DirectorySnapshot<Row> | null> {
    const [first, ...lines] = (await this.storage.readLines(fileOf(name), signal)) ?? [];
    const head = objectValue(first) ?? {};
    const age = savedAge(head);
    if (head.organizationID !== organizationID || head.region !== region || !age) return null;
    const rows = await inTurns(readingRows(lines, isRow), signal);
    const beside = objectValue(head.beside);
    return rows && rows.length === head.count
      ? { organizationID, region, rows, ...age, ...(beside && { beside }) }
      : null;
  }

  /** Saves the records once earlier saves to the same file have finished. If `signal` aborts, the previous file is kept. */
  save(name: string, snapshot: DirectorySnapshot<object>, signal: AbortSignal): Promise<void> {
    const saved = Promise.resolve(this.lastSaves.get(name)).then(() => this.write(name, snapshot, signal));
    this.lastSaves.set(
      name,
      saved.catch(() => null),
    );
    return saved;
  }

  /** Deletes all saved records. Tries every file before it throws an error. */
  clear(): void {
    try {
      for (const name of this.storage.list(DIRECTORIES)) this.storage.tryRemove(`${DIRECTORIES}/${name}`);
      this.storage.remove(DIRECTORIES);
    } catch (error) {
      const what = "The saved customers and documents could not be removed from this computer.";
      throw TessanError.message(`${what} ${describe(error)}`);
    }
  }

  private async write(name: string, snapshot: DirectorySnapshot<object>, signal: AbortSignal): Promise<void> {
    const { rows, ...head } = snapshot;
    function* lines() {
      yield { ...head, count: rows.length };
      for (let first = 0; first < rows.length; first += ROWS_ON_A_LINE) yield rows.slice(first, first + ROWS_ON_A_LINE);
    }
    try {
      checkCancellation(signal);
      await this.storage.writeLines(fileOf(name), lines(), signal);
    } catch (error) {
      if (isCancellation(error)) throw error;
      throw TessanError.message(`The directory is in use, but could not be saved on this computer. ${describe(error)}`);
    }
  }
}

/** Validates the saved records. Null if any is damaged. */
function* readingRows<Row>(lines: readonly unknown[], isRow: Shape<Row>): Steps<readonly Row[] | null> {
  const rows: Row[][] = [];
  for (const line of lines) {
    if (!Array.isArray(line) || !line.every(isRow)) return null;
    rows.push(line);
    yield;
  }
  return rows.flat();
}

function fileOf(name: string): string {
  return `${DIRECTORIES}/${name}-v1.jsonl`;
}
