import type { DocumentRecord } from "../../core/documents/document";
import { DocumentKind } from "../../core/documents/documentKind";
import { DocumentNumber } from "../../core/documents/documentNumber";
import { checkCancellation } from "../../core/http/http";
import { forEachInSteps } from "../../core/http/steps";
import { objectValue } from "../../core/values/json";
import { DIRECTORIES } from "../directory/directoryStore";
import { inTurns } from "../http/inTurns";
import type { ConnectionModel } from "../plandrel/connectionModel";
import type { FileStorage } from "../storage/persistence";

const FILE = `${DIRECTORIES}/number-prefixes-v1.json`;
/**
 * Maximum number of prefixes stored for each kind of document. Numbers imported from another system can each have a
 * different prefix.
 */
const MOST_OF_A_KIND = 20;

type Prefixes = Readonly<Record<DocumentKind, readonly string[]>>;

/** Prefixes of the company's document numbers, such as "INV". Saved separately, because the documents load more slowly. */
export class NumberPrefixes {
  private loaded: Prefixes | null = null;

  constructor(
    private readonly storage: FileStorage,
    private readonly connection: ConnectionModel,
  ) {}

  get all(): Prefixes {
    this.loaded ??= this.load();
    return this.loaded;
  }

  async learn(kind: DocumentKind, records: readonly DocumentRecord[], signal: AbortSignal): Promise<void> {
    const counts = new Map<string, number>();
    const counting = forEachInSteps(records, ({ number }) => {
      const prefix = DocumentNumber.prefix(number);
      if (prefix) counts.set(prefix, (counts.get(prefix) ?? 0) + 1);
    });
    await inTurns(counting, signal);
    checkCancellation(signal);
    const commonest = [...counts].sort(([, left], [, right]) => right - left).slice(0, MOST_OF_A_KIND);
    this.loaded = { ...this.all, [kind]: commonest.map(([prefix]) => prefix) };
    this.storage.tryWrite(FILE, { organizationID: this.connection.zoho?.organizationID, ...this.loaded });
  }

  reset(): void {
    this.loaded = null;
  }

  /** Discards the prefixes when the app connects to an organization, so that the right ones are loaded. */
  takeBack(): void {
    this.reset();
  }

  private load(): Prefixes {
    const { zoho } = this.connection;
    const saved = objectValue(zoho && this.storage.readCopy(FILE));
    const of = (kind: DocumentKind): readonly string[] => {
      const list = saved?.organizationID === zoho?.organizationID ? saved?.[kind] : null;
      return Array.isArray(list) ? list.filter(prefix => typeof prefix === "string") : [];
    };
    return Object.fromEntries(DocumentKind.allCases.map(kind => [kind, of(kind)])) as Prefixes;
  }
}
