/**
 * Adds to app.json what each maker of a tablet build sets: where new script bundles come from. A bundle is code that
 * runs with all rights of the register, so tablets take signed ones only.
 */
module.exports = ({ config }) => {
  const { UPDATES_URL: url, UPDATES_CERTIFICATE: certificate } = process.env;
  if (!url) return config;
  if (!certificate)
    throw new Error('UPDATES_URL needs UPDATES_CERTIFICATE, the file that checks its signatures.');
  return {
    ...config,
    updates: {
      ...config.updates,
      url,
      requestHeaders: { 'expo-channel-name': 'production' },
      codeSigningCertificate: certificate,
      codeSigningMetadata: { keyid: 'main', alg: 'rsa-v1_5-sha256' },
    },
  };
};
