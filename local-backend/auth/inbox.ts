export interface SignInMail {
  email: string;
  code: string;
  sentAt: string;
}

const KEPT = 20;

/** Stands in for the post: the latest sign-in codes, newest first, never written to disk. */
export class Inbox {
  readonly mails: SignInMail[] = [];

  deliver(email: string, code: string): void {
    this.mails.unshift({ email, code, sentAt: new Date().toISOString() });
    this.mails.length = Math.min(this.mails.length, KEPT);
  }

  codeFor(email: string): string | null {
    return this.mails.find((mail) => mail.email === email.trim().toLowerCase())?.code ?? null;
  }
}
