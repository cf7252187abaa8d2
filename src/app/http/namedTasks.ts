import { SingleTask } from "./singleTask";

/** Tasks side by side, each under a name of its own. */
export class NamedTasks {
  private readonly named = new Map<string, SingleTask>();

  isUnderWay(name: string): boolean {
    return this.named.get(name)?.isUnderWay ?? false;
  }

  /** Cancels the work before it of the same name. */
  start<Result>(name: string, ...task: Parameters<typeof SingleTask.prototype.start<Result>>): void {
    const own = this.named.get(name) ?? new SingleTask();
    this.named.set(name, own);
    own.start(...task);
  }

  cancel(name: string): void {
    this.named.get(name)?.cancel();
  }

  cancelAll(): void {
    for (const task of this.named.values()) task.cancel();
  }
}
