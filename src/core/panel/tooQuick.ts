/** To whoever answers a question that nobody can have read yet. */
export const TOO_QUICK = "That was too quick to count. Read this, then press again.";
