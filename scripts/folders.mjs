import { join } from "node:path";
import { fileURLToPath } from "node:url";

export const root = fileURLToPath(new URL("..", import.meta.url));
/** What is built for tests and pictures. */
export const FOR_TESTS = join(root, "build", "tests");
