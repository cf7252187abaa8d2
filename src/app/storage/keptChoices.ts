import { type JSONObject, objectValue } from "../../core/values/json";
import type { NamedFile } from "./keptFiles";
import type { FileStorage } from "./persistence";

interface Format<Choices> {
  /** Uses the default for each missing or damaged value. */
  readonly decode: (saved: JSONObject) => Choices;
  readonly encode?: (choices: Choices) => object;
}

/** File whose failed reads and writes are retried regularly. */
export type RetriedFile = Pick<KeptChoices<object>, "file" | "trouble" | "tryAgain" | "seen">;

/** The user's choices, saved in one file. If the file is locked or can't be written, changes are saved later. */
export class KeptChoices<Choices extends object> {
  current: Choices;
  /**
   * Problem with the file. "held": it is locked, so it couldn't be read. "damaged": its content is unreadable.
   * "unwritten": the last write failed.
   */
  trouble: "held" | "damaged" | "unwritten" | null = null;
  /** True if the file existed and could be read. */
  isKnown = false;
  /** Called when the file is no longer locked. `before` contains the choices that were used until then. */
  onRead: (before: Choices) => void = () => {};
  /** Changes made while the file was locked. Applied to its content once it can be read. */
  private early: ((before: Choices) => Choices)[] = [];

  constructor(
    private readonly storage: FileStorage,
    readonly file: NamedFile,
    private readonly format: Format<Choices>,
  ) {
    this.current = format.decode({});
    this.read();
    storage.retriedFiles.push(this);
  }

  /** Applies a change at once. Returns true if it could also be saved in the file. */
  change(change: (before: Choices) => Choices): boolean {
    if (this.trouble === "held") this.tryAgain();
    if (this.trouble === "held") this.early.push(change);
    this.current = change(this.current);
    return this.save();
  }

  /** Reads the file if it was locked before, and repeats a failed write. Called regularly. */
  tryAgain(): void {
    const before = this.current;
    const wasHeld = this.trouble === "held";
    const isUnwritten = this.trouble === "unwritten" || this.early.length > 0;
    if (wasHeld) this.read();
    if (isUnwritten) this.save();
    if (wasHeld && this.trouble !== "held") this.onRead(before);
  }

  get whyUnsaved(): string {
    return this.storage.whyUnsaved(this.file);
  }

  /** Removes the notice about the damaged file, because the user has seen it. */
  seen(): void {
    if (this.trouble !== "damaged") return;
    this.trouble = null;
    try {
      this.storage.spareUnread(this.file); // Renames the damaged file. Otherwise, the notice would come back at each start.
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
