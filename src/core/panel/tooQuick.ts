/** Message shown if the user answers a question faster than anyone could read it. */
export const TOO_QUICK = "That was too quick to count. Read this, then press again.";
