export interface SignInMail {
  email: string;
  code: string;
  sentAt: string;
}

const KEPT = 20;

/** Stands in for the post: the latest sign-in codes, newest first, never written to disk. */
export class Inbox {
  mails: SignInMail[] = [];

  /** A new code replaces the one that was sent there before. */
  deliver(email: string, code: string): void {
    const others = this.mails.filter((mail) => mail.email !== email);
    this.mails = [{ email, code, sentAt: new Date().toISOString() }, ...others].slice(0, KEPT);
  }

  codeFor(email: string): string | null {
    return this.mails.find((mail) => mail.email === email.trim().toLowerCase())?.code ?? null;
  }
}
