import { TabPlaceholder } from '../../components/shell/TabPlaceholder';

export default function SavedScreen() {
  return <TabPlaceholder name="saved" />;
}
