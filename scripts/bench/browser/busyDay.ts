import type { PGlite } from '@electric-sql/pglite';

/** The bench's own dishes stand first on the menu, and none of them asks anything before it is in the cart. */
export const dishName = (number: number) => `Plate ${number}`;

/** Makes the first location a big one in its rush hour: 500 dishes and 1,000 open orders. */
export async function fillBusyDay(db: PGlite): Promise<void> {
  await db.exec(`
    insert into public.items (id, business_id, name, description, price, imgs)
    select 5000 + n, 1, 'Plate ' || n, 'The kitchen''s idea of the day', 500 + n, pictures.imgs
    from generate_series(1, 500 - (select count(*) from public.menu_items where menu_id = 1)::integer) n
    join (select id, imgs from public.items where id <= 100) pictures on pictures.id = 1 + n % 100;
    insert into public.menu_items (menu_id, item_id, sort_order)
    select 1, id, id - 10000 from public.items where id between 5001 and 5999;
    insert into public.item_categories (item_id, category_id)
    select id, 1 + id % 15 from public.items where id between 5001 and 5999;

    insert into public.orders (
      id, number, business_id, location_id, status, payment_status, payment_method, fulfillment_type, "subTotal",
      "salesTax", total, created_at, updated_at
    )
    select
      50000 + n, 5000 + n, 1, 1, (array['pending', 'in-process', 'ready'])[1 + n % 3], 'paid', 'cash', 'pickup', 3000,
      300, 3300, now() - n * interval '30 seconds', now() - n * interval '30 seconds'
    from generate_series(1, 1000 - (
      select count(*) from public.orders where location_id = 1 and not closed and status not in ('abandoned', 'draft')
    )::integer) n;
    insert into public."orderItems" (order_id, item_id, name, quantity, price, "subTotal", "salesTax", total)
    select o.id, 5000 + line, 'Plate ' || line, 1, 1000, 1000, 100, 1100
    from public.orders o, generate_series(1, 3) line where o.id > 50000;
    analyze;
  `);
}
