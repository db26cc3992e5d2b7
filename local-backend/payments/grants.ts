import type { PGlite } from '@electric-sql/pglite';
import { Hono } from 'hono';
import { type Grants, processorPage } from '../local/pages';

async function readGrants(db: PGlite): Promise<Grants> {
  const { rows } = await db.query<Grants>(
    `select coalesce(bool_and(can_increment), false) as can_increment,
       coalesce(bool_and(asks_for_tips), false) as asks_for_tips
     from payment_stand_in.accounts where not livemode`,
  );
  return rows[0] ?? { can_increment: false, asks_for_tips: false };
}

/** A restaurant whose account may raise holds says so in its merchant's row: both change together. */
async function change(db: PGlite, { can_increment, asks_for_tips }: Grants): Promise<void> {
  await db.transaction(async (sql) => {
    await sql.query('update payment_stand_in.accounts set can_increment = $1, asks_for_tips = $2', [
      can_increment,
      asks_for_tips,
    ]);
    await sql.query('update public.merchants set incremental_authorization = $1', [can_increment]);
  });
}

/** Here people take away what the demonstration's accounts may do, and give it back. */
export function createGrantRoutes(db: PGlite): Hono {
  const app = new Hono();
  app.get('/processor', async (c) => c.html(processorPage(await readGrants(db))));
  app.post('/processor', async (c) => {
    const form = await c.req.parseBody();
    await change(db, { can_increment: 'can_increment' in form, asks_for_tips: 'asks_for_tips' in form });
    return c.redirect('/local/processor', 303);
  });
  return app;
}
