/*
 * Reads the TypeScript sources under core when the module loads and turns the members of chosen
 * interfaces into plain data about what a page may send. The loop at the top first collects the
 * declarations of all files but tests; the tables of intents and requests are computed from them,
 * so this order has to stay. From an interface, control goes to its members, to their parameters
 * and then recursively through each type. A scope travels along, because a name means what it
 * means in the file that wrote it.
 */
import { readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { parseSync } from "vite";
import type { WindowKind } from "../../core/bridge/windows";

/** Type of an argument, read from the source code. */
export type Shape =
  | { readonly kind: "text" | "number" | "boolean" | "bytes" }
  | { readonly kind: "one"; readonly of: readonly unknown[] }
  | { readonly kind: "any"; readonly of: readonly Shape[] }
  | { readonly kind: "list"; readonly of: Shape }
  /** Object with one key. `by` names the field of the state that has the key, such as an ID. */
  | { readonly kind: "index"; readonly by: string; readonly of: Shape }
  | { readonly kind: "record"; readonly members: readonly Parameter[] };

export interface Parameter {
  readonly name: string;
  readonly shape: Shape;
}

/** Intent or request that a page can send. */
export interface Wish {
  readonly name: string;
  /** Name of the interface that declares the intent. */
  readonly feature: string;
  readonly parameters: readonly Parameter[];
}

const CORE = join(import.meta.dirname, "../../core");

// biome-ignore lint/suspicious/noExplicitAny: of the tree only what is read here has to be there
type Node = { readonly type: string; readonly [member: string]: any };

interface Declaration {
  readonly node: Node;
  /** Declarations in the same file. */
  readonly scope: Scope;
}
type Scope = ReadonlyMap<string, Declaration>;

/**
 * Exported declarations of all files in one map. If two files export the same name, the one read
 * later replaces the other; a lookup that starts in the declaring file still finds its own one
 * there.
 */
const exported = new Map<string, Declaration>();
for (const file of readdirSync(CORE, { recursive: true, encoding: "utf8" })) {
  if (!file.endsWith(".ts") || file.endsWith(".test.ts")) continue;
  const scope = new Map<string, Declaration>();
  for (const statement of parseSync(file, readFileSync(join(CORE, file), "utf8")).program.body as Node[]) {
    const declared = statement.declaration ?? statement;
    for (const node of declared.declarations ?? [declared]) {
      const name = node.id && nameOf(node);
      // The scope is stored by reference while it still fills, so a declaration also sees those
      // further down in its file.
      if (name) scope.set(name, { node, scope });
      if (name && statement.declaration) exported.set(name, { node, scope });
    }
  }
}

/** Name with "type" or "value" before it, because a type and a value may share a name. */
function nameOf(node: Node): string {
  // An interface Quote becomes "type Quote" and a constant Quote becomes "value Quote".
  return (node.type.startsWith("TS") ? "type " : "value ") + node.id.name;
}

function find(name: string, scope: Scope): Declaration | null {
  return scope.get(name) ?? exported.get(name) ?? null;
}

/** Intents or requests of an interface, with inherited ones. */
export function wishesOf(feature: string): readonly Wish[] {
  const declaration = exported.get(`type ${feature}`);
  if (!declaration) throw new Error(`Nothing declares ${feature}.`);
  const { node, scope } = declaration;
  // Parents are looked up among the exports only, so a parent that isn't exported throws.
  // Inherited wishes keep the parent's name as their feature.
  const inherited = (node.extends ?? []).flatMap((each: Node) => wishesOf(each.expression.name));
  const own = node.body.body.map((member: Node) => ({
    name: member.key.name,
    feature,
    parameters: parametersOf(member, scope),
  }));
  return [...inherited, ...own];
}

export const INTENTS: { readonly [Kind in WindowKind]: readonly Wish[] } = {
  panel: wishesOf("PanelIntents"),
  settings: wishesOf("SettingsIntents"),
  help: wishesOf("HelpIntents"),
  appearance: wishesOf("AppearanceIntents"),
  chatgpt: wishesOf("ChatGPTWindowIntents"),
};
export const REQUESTS = wishesOf("PanelRequests");

/** Parameters of a method, or of a field that takes its type from another interface. */
function parametersOf(member: Node, scope: Scope): readonly Parameter[] {
  // Only a field has this annotation. A method has its parameters on the member itself, a field
  // with a function type has them on that type.
  const type = member.typeAnnotation?.typeAnnotation;
  if (type?.type === "TSIndexedAccessType") {
    const owner = find(`type ${type.objectType.typeName.name}`, scope);
    const lent = owner?.node.body.body.find((each: Node) => each.key.name === type.indexType.literal.value);
    return owner ? parametersOf(lent, owner.scope) : [];
  }
  return (member.params ?? type.params).map((each: Node) => ({
    name: each.name,
    shape: shapeOf(each.typeAnnotation.typeAnnotation, scope),
  }));
}

/**
 * Works on syntax alone, without a type checker. Names are followed to their declarations, so a
 * type must not contain itself: the recursion would have no end. What isn't recognized becomes
 * text.
 */
function shapeOf(type: Node, scope: Scope): Shape {
  const inner = (node: Node) => shapeOf(node, scope);
  switch (type.type) {
    case "TSNumberKeyword":
      return { kind: "number" };
    case "TSBooleanKeyword":
      return { kind: "boolean" };
    case "TSNullKeyword":
      return { kind: "one", of: [null] };
    case "TSLiteralType":
      // The tree has -1 as a minus with the argument 1, so the sign is put back here.
      return { kind: "one", of: [type.literal.argument ? -type.literal.argument.value : type.literal.value] };
    case "TSUnionType":
      return { kind: "any", of: type.types.map(inner) };
    case "TSArrayType":
      return { kind: "list", of: inner(type.elementType) };
    case "TSTypeOperator":
      // The other operators, such as readonly in front of an array, don't change the shape and are
      // dropped.
      return type.operator === "keyof"
        ? { kind: "one", of: namesIn(type.typeAnnotation, scope) }
        : inner(type.typeAnnotation);
    case "TSIndexedAccessType":
      return memberOf(type, scope);
    case "TSTypeLiteral":
      return recordOf(type.members, scope);
    case "TSMappedType":
      return {
        kind: "record",
        members: choices(inner(type.constraint)).map(name => ({
          name: String(name),
          shape: inner(type.typeAnnotation),
        })),
      };
    case "TSTypeReference":
      return referred(type.typeName.name, scope);
    default:
      return { kind: "text" };
  }
}

function referred(name: string, scope: Scope): Shape {
  if (name === "Uint8Array") return { kind: "bytes" };
  const found = find(`type ${name}`, scope);
  // An alias has an annotation, an interface has a body. Both are read in the scope of the file
  // that declares them.
  if (found?.node.typeAnnotation) return shapeOf(found.node.typeAnnotation, found.scope);
  return found ? recordOf(found.node.body.body, found.scope) : { kind: "text" };
}

function recordOf(members: readonly Node[], scope: Scope): Shape {
  // An index signature counts only as the first member; the members after it are then ignored.
  const [index] = members;
  if (index?.type === "TSIndexSignature") {
    const { parameters, typeAnnotation } = index;
    return { kind: "index", by: parameters[0].name, of: shapeOf(typeAnnotation.typeAnnotation, scope) };
  }
  const fields = members.filter(member => member.type === "TSPropertySignature");
  return {
    kind: "record",
    members: fields.map(each => ({ name: each.key.name, shape: shapeOf(each.typeAnnotation.typeAnnotation, scope) })),
  };
}

/** Reads `(typeof CHOICES)[number]`, or the type of a record's field such as `Quote["id"]`. */
function memberOf({ objectType, indexType }: Node, scope: Scope): Shape {
  const object = objectType.type === "TSParenthesizedType" ? objectType.typeAnnotation : objectType;
  if (object.type === "TSTypeQuery") return { kind: "one", of: listed(object.exprName.name, scope) };
  const shape = shapeOf(object, scope);
  const member = shape.kind === "record" && shape.members.find(({ name }) => name === indexType.literal?.value);
  return member ? member.shape : { kind: "text" };
}

function namesIn(type: Node, scope: Scope): readonly unknown[] {
  if (type.type !== "TSTypeQuery") {
    const shape = shapeOf(type, scope);
    return shape.kind === "record" ? shape.members.map(({ name }) => name) : [];
  }
  const record = written(find(`value ${type.exprName.name}`, scope));
  return (record?.properties ?? []).map(({ key }: Node) => key?.name ?? key?.value);
}

function listed(name: string, scope: Scope): readonly unknown[] {
  const found = find(`value ${name}`, scope);
  // With A = ["x"] and B = [...A, "y"], B gives "x" and "y": the spread constant is looked up from
  // the file that declares B.
  return (written(found)?.elements ?? []).flatMap((each: Node) =>
    each.type === "SpreadElement" && found ? listed(each.argument.name, found.scope) : [each.value],
  );
}

/** Value of a constant, without "as const" or "satisfies". */
function written(declaration: Declaration | null): Node | undefined {
  let value = declaration?.node.init;
  // A value with both "as const" and "satisfies" has two wrappers, each with the inner part as its
  // expression.
  while (value?.expression) value = value.expression;
  return value;
}

/**
 * Flattens a union of literals: "a" | "b" gives a and b. Other shapes add nothing, so a mapped
 * type over string becomes a record without members.
 */
function choices(shape: Shape): readonly unknown[] {
  if (shape.kind === "one") return shape.of;
  return shape.kind === "any" ? shape.of.flatMap(choices) : [];
}
