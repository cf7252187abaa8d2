import { type JSONObject, stringifyJSON } from "../../../core/values/json";
import { fieldText } from "../../../core/zoho/fields";
import { type Answer, Refusal } from "../routes";
import type { ZohoRecords } from "../zoho/zoho";
import { SquareImport } from "./squareImport";

interface Operation {
  readonly key: string;
  /** Whole request as JSON, to notice a key that is used for another request. */
  readonly request: string;
  readonly saleID: string;
  /** Carries out the request and returns the result, with an `error` if nothing was done. */
  readonly work: () => JSONObject;
  /** Null while the operation is running. */
  readonly result: JSONObject | null;
}

/** Claims and review actions that the simulated service has received, by key. Each is carried out at most once. */
export class SquareOperations {
  private readonly all = new Map<string, Operation>();
  private readonly square: SquareImport;

  constructor(zoho: ZohoRecords) {
    this.square = zoho.of(SquareImport);
  }

  /**
   * Starts an operation, unless its key is known already. `problem` refuses the operation. `begin` is called if Books
   * is slow.
   */
  run(
    { operationKey, ...asked }: JSONObject,
    saleID: string,
    problem: Refusal | null,
    work: Operation["work"],
    begin: () => void = () => {},
  ): Answer {
    const [key, request] = [fieldText(operationKey), stringifyJSON(asked)];
    const known = this.find(key);
    if (known) return known.request === request ? answerOf(known) : refused("operation_key_reused");
    if (this.square.isDraining) return new Refusal(503, { error: "Maintenance.", code: "operations_draining" });
    const isBusy = [...this.all.keys()].some(each => isRunning(this.find(each), saleID));
    if (isBusy) return refused("sale_busy");
    if (problem) return problem;
    this.all.set(key, { key, request, saleID, work, result: null });
    if (this.square.books === "slow") begin();
    return answerOf(this.find(key));
  }

  status(key: string): Answer {
    const operation = this.find(key);
    if (operation) return { operation: { ...echoOf(operation), result: operation.result } };
    return refused("operation_unknown", { key, state: "unknown" }, 404);
  }

  /** Finishes a running operation first, unless Books is slow. */
  private find(key: string): Operation | undefined {
    const operation = this.all.get(key);
    if (!operation || operation.result || this.square.books === "slow") return operation;
    const done = { ...operation, result: operation.work() };
    this.all.set(key, done);
    return done;
  }
}

function isRunning(operation: Operation | undefined, saleID: string): boolean {
  return operation?.saleID === saleID && operation.result === null;
}

function answerOf(operation: Operation | undefined): Answer {
  if (!operation?.result) return refused("operation_in_progress", operation && echoOf(operation));
  const { result } = operation;
  if (result.stopped) return refused("operation_interrupted", echoOf(operation));
  if (result.error) return refused(String(result.code), echoOf(operation));
  return { ...result, operation: echoOf(operation) };
}

function echoOf({ key, result }: Operation): JSONObject {
  if (!result) return { key, state: "pending" };
  return { key, state: result.stopped ? "interrupted" : result.error ? "failed" : "succeeded" };
}

export function refused(code: string, operation?: JSONObject, status = 409): Refusal {
  return new Refusal(status, { error: `The stand-in doesn't do this: ${code}.`, code, operation });
}
