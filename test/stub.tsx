// Stands for icons, pictures and other native-only imports, which draw nothing in tests.
const Nothing = Object.assign(() => null, { loadFont: async () => {} });
export default Nothing;
export const Ionicons = Nothing;
