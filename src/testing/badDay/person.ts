/*
 * Plays a user by turning written tasks and the panel's current state into intents, requests and
 * key presses. A step names a wish, `ask` draws arguments for it from the object in the state that
 * fits best, and `nextStep` puts in the values that the step itself prescribes. The person keeps
 * the rest of the current task and the tasks not used yet, so the order of calls matters. Every
 * choice goes through `Chance`.
 */
import type { KeyPress } from "../../core/bridge/keys";
import type { Chance } from "./chance";
import { ERRANDS } from "./errands";
import { INTENTS, type Parameter, REQUESTS, type Wish } from "./wishes";

/** Intent or request that a page sends. */
export interface Sent {
  readonly name: string;
  readonly args: readonly unknown[];
}

/** Texts to type into a field, chosen by the field's name. */
const TEXTS: readonly (readonly [field: RegExp, texts: readonly string[]])[] = [
  [/email|^to$/i, ["ann@mail.example"]],
  [/phone/i, ["(614) 555-0100"]],
  [/stage/, ["Qualification"]],
  [/name/i, ["Ann", "Smith"]],
  [/date|from|time/i, ["2026-01-15", "2099-01-05", "08:30"]],
  [/address|destination/i, ["9 Mill Road, Dublin, OH 43017"]],
  [/amount|typed|text|value/i, ["1", "2", "25.00", "189", "0", "-3", "12.345", "Damaged"]],
];
/**
 * Texts that tend to break parsing: blanks, a lone surrogate, a number that overflows to infinity,
 * a day that doesn't exist and digits outside ASCII.
 */
const ODD_TEXTS = ["", "  ", "\0", "\ud800", "x".repeat(20_000), "1e999", "__proto__", "<b>", "2026-02-30", "۱۲"];
const ODD = [undefined, null, Number.NaN, -1, 1e308, "7", {}, [], [null], true, { id: "1" }, "constructor"];

const CODES = ["Escape", "Enter", "Space", "Tab", "Delete", "Comma", "Slash", "F1", "BracketLeft", "BracketRight"];
const LETTERS = [..."ABCDEFGHIJKLMNOPQRSTUVWXYZ"].map(letter => `Key${letter}`);
const DIGITS = [..."0123456789"].map(digit => `Digit${digit}`);
const ARROWS = ["ArrowUp", "ArrowDown", "ArrowLeft", "ArrowRight"];

/** Simulated user who does typical tasks, and now and then something random or invalid. */
export class Person {
  /**
   * Steps still to do. When it is empty, `nextStep` draws another task.
   */
  private errand: readonly string[] = [];
  private errandsLeft: string[] = [];

  constructor(private readonly chance: Chance) {}

  /** Next step of the current task. Sometimes repeats a step, like an impatient click. */
  nextStep(state: unknown): Sent {
    const { chance } = this;
    const [step = "", ...others] = this.errand.length > 0 ? this.errand : this.nextErrand();
    // A kept step gets its arguments drawn anew next time, from the state of that moment, so a
    // repeat may differ from the first try.
    this.errand = chance.happens(0.15) ? [step, ...others] : others;
    // A step `name:*:1|2` keeps the first argument as drawn and replaces the second with "1" or
    // "2", which stay strings. Arguments beyond the given ones are kept as drawn too.
    const [name, ...given] = step.split(":");
    const wish = [...INTENTS.panel, ...REQUESTS].find(each => each.name === name);
    if (!wish) throw new Error(`The panel knows no ${name}.`);
    const { args } = this.ask(wish, state);
    return {
      name: wish.name,
      args: args.map((drawn, place) =>
        (given[place] ?? "*") === "*" ? drawn : chance.one((given[place] ?? "").split("|")),
      ),
    };
  }

  /** Chooses arguments for an intent, mostly from one fitting record of the state. */
  ask({ name, feature, parameters }: Wish, state: unknown): Sent {
    const { chance } = this;
    const things = thingsIn(state);
    const scores = things.map(thing => likeness(thing, name, feature, parameters));
    // With scores 2, 7 and 7, one of the last two objects is taken. If nothing scores above zero,
    // `fitting` stays empty instead of holding every object.
    const best = Math.max(0, ...scores);
    const fitting = best > 0 ? things.filter((_, place) => scores[place] === best) : [];
    const { members = {} } = (chance.happens(0.85) ? chance.one(fitting) : chance.one(things)) ?? {};
    const { selectedID } = (state ?? {}) as Members;
    // The selected ID is only a fallback, because an `id` among the members overwrites it.
    const known = { id: selectedID, ...members };
    return {
      name,
      args: parameters.map(each => (chance.happens(0.02) ? chance.one(ODD) : this.argument(each, known))),
    };
  }

  press(): KeyPress {
    const { chance } = this;
    // Draws a group before a code, so that the 26 letters don't crowd out the four arrows.
    const code = chance.one(chance.one([CODES, LETTERS, DIGITS, ARROWS]));
    const [ctrl, alt, shift, repeat] = [0.5, 0.1, 0.2, 0.1].map(share => chance.happens(share)) as Four<boolean>;
    return { code, key: code.replace(/^(?:Key|Digit)/, "").toLowerCase(), ctrl, alt, shift, meta: false, repeat };
  }

  /** Random task. Each task is used once before any is repeated. */
  private nextErrand(): readonly string[] {
    // Copies the list, because `splice` below removes entries and must not empty `ERRANDS` itself.
    if (this.errandsLeft.length === 0) this.errandsLeft = [...ERRANDS];
    const [errand = ""] = this.errandsLeft.splice(this.chance.below(this.errandsLeft.length), 1);
    return errand.split(/\s+/);
  }

  /**
   * Builds a value by the parameter's shape and calls itself for nested shapes. Fields of the
   * record with the parameter's name are preferred to invented values.
   */
  private argument({ name, shape }: Parameter, thing: Members): unknown {
    const { chance } = this;
    switch (shape.kind) {
      case "boolean":
        return chance.happens(0.6);
      case "number":
        return typeof thing[name] === "number" ? thing[name] : chance.one([0, 1, 1, 2, -1, 1e9]);
      case "text":
        return this.text(name, thing);
      case "bytes":
        return new Uint8Array(chance.below(30));
      case "one":
        return chance.one(shape.of);
      case "any":
        return this.argument({ name, shape: chance.one(shape.of) }, thing);
      case "list":
        return Array.from({ length: chance.below(4) }, () => this.argument({ name, shape: shape.of }, thing));
      case "index":
        return { [String(thing[shape.by])]: this.argument({ name, shape: shape.of }, thing) };
      case "record":
        return Object.fromEntries(shape.members.map(member => [member.name, this.argument(member, thing)]));
    }
  }

  private text(name: string, thing: Members): unknown {
    const { chance } = this;
    if (chance.happens(0.03)) return chance.one(ODD_TEXTS);
    const [named] = [thing[name], thing.id, thing.key].filter(each => typeof each === "string");
    // For `sku`, a record without that field gives its `id` or `key` instead. Other names get a
    // typed text even if the record has a value.
    if (named !== undefined && /^(?:id|key|sku|number)$|ID$/.test(name)) return named;
    // The first matching row wins, so `stageName` gets a stage and not a person's name. A name
    // that matches no row takes its text from a random one.
    const [, texts] = TEXTS.find(([field]) => field.test(name)) ?? chance.one(TEXTS);
    return chance.one(texts);
  }
}

type Four<Value> = [Value, Value, Value, Value];
type Members = { readonly [name: string]: unknown };

interface Thing {
  readonly path: string;
  readonly members: Members;
}

/** Objects in a state, with the IDs of the objects around them. Lists are cut to ten entries. */
function thingsIn(state: unknown, path = "", around: Members = {}): readonly Thing[] {
  // Entries of a list keep the list's path, which is why a path can end in "rows" for `likeness`.
  if (Array.isArray(state)) return state.slice(0, 10).flatMap(each => thingsIn(each, path, around));
  if (typeof state !== "object" || state === null) return [];
  const own = Object.entries(state).filter(([name]) => !["theme", "modes", "palette"].includes(name));
  // An object's own IDs replace those from further out. One without an `id` inherits the nearest
  // outer one.
  const ids = { ...around, ...Object.fromEntries(own.filter(([name]) => /^id$|ID$/.test(name))) };
  const members = { quoteID: ids.estimateID, ...ids, ...state };
  // Walks down through every nested object, so the state must not contain a cycle.
  return [{ path, members }, ...own.flatMap(([name, each]) => thingsIn(each, `${path}.${name}`, ids))];
}

/** Score for how well an object's fields fit an intent's parameters. */
function likeness({ path, members }: Thing, name: string, feature: string, parameters: readonly Parameter[]): number {
  const place = path.toLowerCase();
  // An `id` doesn't count, since objects inherit it from those around them and it says little
  // about the fit.
  const known = parameters.flatMap(namesOf).filter(each => each !== "id" && members[each] != null).length;
  const isOwn = place.includes(feature.replace(/s?Intents$/, "").toLowerCase());
  const [noun = name] = /[A-Z][a-z]+$/.exec(name) ?? [];
  const isRow = name.startsWith("select") && place.endsWith("rows");
  // `selectQuote` with a known `quoteID` and the feature `quotesIntents` scores 2 + 3 + 1 + 4 = 10
  // at the path `.quotes.rows`.
  return known * 2 + (isOwn ? 3 : 0) + (place.includes(noun.toLowerCase()) ? 1 : 0) + (isRow ? 4 : 0);
}

function namesOf({ name, shape }: Parameter): readonly string[] {
  if (shape.kind === "index") return [shape.by];
  return shape.kind === "record" ? shape.members.flatMap(namesOf) : [name];
}
