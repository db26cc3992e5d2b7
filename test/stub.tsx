// Stands for icons, pictures and other native-only imports, which draw nothing in tests.
const Nothing = () => null;
export default Nothing;
export const Ionicons = Nothing;
