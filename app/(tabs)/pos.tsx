import { TabPlaceholder } from '../../components/shell/TabPlaceholder';

export default function PosScreen() {
  return <TabPlaceholder name="pos" />;
}
