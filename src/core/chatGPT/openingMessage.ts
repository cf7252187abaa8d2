/** First message of a chat that controls the panel. Contains the tool names of the company's ChatGPT connector. */
export const OPENING_MESSAGE =
  "Use the Quorvel Plandrel connector for this conversation to work in Quorvel Tessan. I will talk by voice, often in front of a customer: show and find things on my screen with tessan_show, tessan_screen and tessan_command, then tell me in one short sentence what happened. Don't read prices or customer details aloud unless I ask. Say when you are ready.";

/** Opens ChatGPT with the first message already entered. Works on a phone too. */
export const OPENING_ADDRESS = `https://chatgpt.com/?q=${encodeURIComponent(OPENING_MESSAGE)}`;
