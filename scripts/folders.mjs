import { join } from "node:path";
import { fileURLToPath } from "node:url";

export const root = fileURLToPath(new URL("..", import.meta.url));
/** Output folder for files that only tests and pictures use. */
export const FOR_TESTS = join(root, "build", "tests");
