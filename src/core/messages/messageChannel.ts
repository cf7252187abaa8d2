const TITLES = { email: "Email", text: "Text" } as const;

/** How a message reaches the customer: from Zoho Books, or from the company's number in Zoho Voice. */
export type MessageChannel = keyof typeof TITLES;

export const MessageChannel = {
  isChannel: (value: unknown): value is MessageChannel => value === "email" || value === "text",
  title: (channel: MessageChannel): string => TITLES[channel],
};
