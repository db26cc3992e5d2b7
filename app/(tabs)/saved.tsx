import { lazyScreen } from '../../components/ui/lazyScreen';

export default lazyScreen(async () => ({
  default: (await import('../../components/orders/saved/SavedOrdersScreen')).SavedOrdersScreen,
}));
