import { testBackend } from './testing';

export const CASHIER = 'cashier@one.test';
export const OUTSIDER = 'cashier@two.test';

/** Two businesses that know nothing of each other, apart from the demonstration data. */
export async function addPeople(): Promise<void> {
  await (
    await testBackend()
  ).db.exec(`
    insert into auth.users (id, email) values
      ('8a1b4f6e-6f0a-4c2e-9a51-0f6f2d1f9001', '${CASHIER}'),
      ('8a1b4f6e-6f0a-4c2e-9a51-0f6f2d1f9002', '${OUTSIDER}');
    insert into public.businesses (id, name) values (9001, 'One'), (9002, 'Two');
    insert into public.admins (user_id, business_id) values
      ('8a1b4f6e-6f0a-4c2e-9a51-0f6f2d1f9001', 9001),
      ('8a1b4f6e-6f0a-4c2e-9a51-0f6f2d1f9002', 9002);
    insert into public.locations (id, business_id, name) values (9001, 9001, 'Market'), (9002, 9002, 'Harbour');
  `);
}
