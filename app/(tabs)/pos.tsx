export { PosScreen as default } from '../../components/pos/PosScreen';
