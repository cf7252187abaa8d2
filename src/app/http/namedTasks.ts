import { SingleTask } from "./singleTask";

/** Runs tasks in parallel, but only one for each name. */
export class NamedTasks {
  private readonly named = new Map<string, SingleTask>();

  isUnderWay(name: string): boolean {
    return this.named.get(name)?.isUnderWay ?? false;
  }

  /** Starts a task. If one with the same name is running, cancels it first. */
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
