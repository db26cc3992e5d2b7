import type { PGlite } from '@electric-sql/pglite';

/** The bench's own dishes stand first on the menu, and none of them asks anything before it is in the cart. */
export const dishName = (number: number) => `Plate ${number}`;

/** 400 orders of $22.00 a day, long ago. */
export const BUSY_MONTH = { from: '05/01/2026', to: '05/31/2026', revenue: '$264000.00' };

/** Makes the first location a big one in its rush hour: 500 dishes, and 1,000 open orders of today. */
export async function fillBusyDay(db: PGlite): Promise<void> {
  await db.exec(`
    begin;
    -- Nobody listens yet.
    set local local.quiet = 'on';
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
      300, 3300, placed, placed
    from generate_series(1, 1000 - (
      select count(*) from public.orders where location_id = 1 and not closed and status not in ('abandoned', 'draft')
    )::integer) n,
    (select now() - date_trunc('day', now(), 'America/New_York')) today (so_far),
    lateral (select now() - n * least(interval '30 seconds', so_far / 1001)) moment (placed);

    insert into public.orders (
      id, number, business_id, location_id, status, closed, payment_status, payment_method, fulfillment_type, "subTotal",
      "salesTax", total, created_at, updated_at
    )
    select
      60000 + n, 10000 + n, 1, 1, 'done', true, 'paid', 'cash', 'pickup', 2000, 200, 2200, placed, placed
    from generate_series(0, 11999) n,
    lateral (select timestamptz '2026-05-01 10:00-04' + n / 400 * interval '1 day' + n % 400 * interval '1 minute')
      moment (placed);

    insert into public."orderItems" (order_id, item_id, name, quantity, price, "subTotal", "salesTax", total)
    select o.id, 5000 + line, 'Plate ' || line, 1, 1000, 1000, 100, 1100
    from public.orders o, generate_series(1, 3) line where o.id > 50000;
    insert into public.charges (order_id, business_id, location_id, payment_method, amount, status, created_at)
    select id, 1, 1, 'cash', total, 'succeeded', created_at from public.orders where id > 50000;
    commit;
    analyze;
  `);
}
