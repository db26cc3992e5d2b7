import { TabPlaceholder } from '../../components/shell/TabPlaceholder';

export default function DispatchScreen() {
  return <TabPlaceholder name="dispatch" />;
}
