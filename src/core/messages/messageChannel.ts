const TITLES = { email: "Email", text: "Text" } as const;

/** Emails are sent by Zoho Books, texts by Zoho Voice. */
export type MessageChannel = keyof typeof TITLES;

export const MessageChannel = {
  isChannel: (value: unknown): value is MessageChannel => value === "email" || value === "text",
  title: (channel: MessageChannel): string => TITLES[channel],
};
