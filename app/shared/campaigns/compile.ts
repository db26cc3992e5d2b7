import { composeEmail, type EmailCampaignSource } from './compose';
import { renderEmailHtml } from './html';
import { renderEmailText } from './plainText';
import type { CompiledEmailCampaign } from './types';

/**
 * One recipient's campaign e-mail as HTML with its plain-text twin.
 *
 * @public For other programs; nothing here uses it.
 */
export function compileEmailCampaignHtml(source: EmailCampaignSource): CompiledEmailCampaign {
  const email = composeEmail(source);
  return {
    subject: email.subject,
    preheader: email.preheader,
    html: renderEmailHtml(email),
    plainText: renderEmailText(email),
    primaryCtaUrl: email.ctaUrl,
  };
}
