import type { Transport } from "../../core/http/transport";

/** Passes every request on, and knows whether a write among them still has no answer. */
export class SentWrites {
  private unanswered = 0;

  constructor(private readonly pass: Transport) {}

  get areOut(): boolean {
    return this.unanswered > 0;
  }

  readonly transport: Transport = async (request, signal) => {
    if (request.method === "GET") return this.pass(request, signal);
    this.unanswered += 1;
    try {
      return await this.pass(request, signal);
    } finally {
      this.unanswered -= 1;
    }
  };
}
