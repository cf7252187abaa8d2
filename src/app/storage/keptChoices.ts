import { type JSONObject, objectValue } from "../../core/values/json";
import type { NamedFile } from "./keptFiles";
import type { FileStorage } from "./persistence";

interface Format<Choices> {
  /** Gives what is missing or damaged its default. */
  readonly decode: (saved: JSONObject) => Choices;
  readonly encode?: (choices: Choices) => object;
}

/** What the storage has to know of each. */
export type TriedAgain = Pick<KeptChoices<object>, "file" | "trouble" | "tryAgain" | "seen">;

/**
 * What people have chosen, in a file of its own. A choice holds even if it can't be written: `tryAgain` sees to that.
 * Each is a function of those before, so that one made while another program has the file comes on top of what it holds.
 */
export class KeptChoices<Choices extends object> {
  current: Choices;
  /** What is wrong with the file. A damaged one stays beside the new one. */
  trouble: "held" | "damaged" | "unwritten" | null = null;
  /** There was a file, and it could be read. */
  isKnown = false;
  /** Told when the file could be read at last. */
  onRead: (before: Choices) => void = () => {};
  /** Made before the file could be read. */
  private early: ((before: Choices) => Choices)[] = [];

  constructor(
    private readonly storage: FileStorage,
    readonly file: NamedFile,
    private readonly format: Format<Choices>,
  ) {
    this.current = format.decode({});
    this.read();
    storage.choices.push(this);
  }

  /** Gives whether the file has it now. */
  change(change: (before: Choices) => Choices): boolean {
    if (this.trouble === "held") this.tryAgain();
    if (this.trouble === "held") this.early.push(change);
    this.current = change(this.current);
    return this.save();
  }

  /** For every now and then: reads what was held, and writes what couldn't be written. */
  tryAgain(): void {
    const before = this.current;
    const wasHeld = this.trouble === "held";
    const isUnwritten = this.trouble === "unwritten" || this.early.length > 0;
    if (wasHeld) this.read();
    if (isUnwritten) this.save();
    if (wasHeld && this.trouble !== "held") this.onRead(before);
  }

  /** Why the file doesn't have the latest choices. */
  get whyUnsaved(): string {
    return this.storage.whyUnsaved(this.file);
  }

  /** Somebody knows by now that the file was damaged. */
  seen(): void {
    if (this.trouble !== "damaged") return;
    this.trouble = null;
    try {
      this.storage.spareUnread(this.file); // Or each start would say it again until something is changed.
    } catch (error) {
      console.error(error);
    }
  }

  private read(): void {
    const reading = this.storage.read(this.file, objectValue);
    this.trouble = reading.kind === "held" || reading.kind === "damaged" ? reading.kind : null;
    if (reading.kind === "held") return;
    this.isKnown = reading.kind === "there";
    const saved = this.format.decode(reading.kind === "there" ? reading.value : {});
    this.current = this.early.reduce((choices, change) => change(choices), saved);
    this.early = [];
  }

  private save(): boolean {
    if (this.trouble === "held") return false;
    const { encode = choices => choices } = this.format;
    try {
      this.storage.write(this.file, encode(this.current));
      if (this.trouble === "unwritten") this.trouble = null;
      return true;
    } catch (error) {
      console.error(error);
      this.trouble = "unwritten";
      return false;
    }
  }
}
