/** The program of a Chromium browser on this computer. The setting TESSAN_BROWSER names another. */
export declare function chromiumProgram(): string;
