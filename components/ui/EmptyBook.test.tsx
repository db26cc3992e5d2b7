import { render } from '@testing-library/react';
import { Text } from 'react-native';
import { expect, it } from 'vitest';
import { failureOf } from '../../app/services/failure';
import { transformOrder } from '../../app/services/orders/transformOrder';
import { useOrderStore } from '../../app/store/useOrderStore';
import { EmptyBook } from './EmptyBook';

const ofOneOrder = { orders: [transformOrder({ id: 5 })] };

it.each([
  ['comes', { isLoading: true }, /^Loading/],
  ['has failed', { error: failureOf('Offline') }, /Retry$/],
  ['has come', { lastFetchDate: 1 }, /^No order is ready$/],
])('after news of one order, while the list %s', (_, state, text) => {
  useOrderStore.setState({ ...useOrderStore.getInitialState(), ...ofOneOrder, ...state });
  render(
    <EmptyBook>
      <Text>No order is ready</Text>
    </EmptyBook>,
  );
  expect(document.body.textContent).toMatch(text);
});
