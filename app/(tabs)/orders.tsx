import { TabPlaceholder } from '../../components/shell/TabPlaceholder';

export default function OrdersScreen() {
  return <TabPlaceholder name="orders" />;
}
