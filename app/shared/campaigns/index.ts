export { compileEmailCampaignHtml } from './compile';
export type { EmailCampaignSource } from './compose';
export {
  calculateEmailBlastCreditsNeeded,
  calculateEmailBlastPurchaseTotals,
  EMAIL_BLAST_CREDIT_PRICE_CENTS,
  EMAIL_BLAST_MAX_RECIPIENTS_PER_CREDIT,
  type EmailBlastPurchase,
} from './credits';
export { buildDefaultEmailCampaignDraft, type CampaignContext } from './draft';
export { buildTrackedStorefrontUrl } from './links';
export { EMAIL_TEMPLATE_PRESETS } from './presets';
export type {
  CampaignAttribution,
  CompiledEmailCampaign,
  EmailBrand,
  EmailCampaignBlocks,
  EmailCampaignDraft,
  EmailTemplatePreset,
  FeaturedMenuItem,
} from './types';
