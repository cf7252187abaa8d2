/** With which a person begins a chat that controls the panel. It names the tools of the company's connector. */
export const OPENING_MESSAGE =
  "Use the Quorvel Plandrel connector for this conversation to work in Quorvel Tessan. I will talk by voice, often in front of a customer: show and find things on my screen with tessan_show, tessan_screen and tessan_command, then tell me in one short sentence what happened. Don't read prices or customer details aloud unless I ask. Say when you are ready.";

/** Opens ChatGPT, on a phone too, with that message typed in. */
export const OPENING_ADDRESS = `https://chatgpt.com/?q=${encodeURIComponent(OPENING_MESSAGE)}`;
