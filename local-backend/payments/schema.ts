/** The stand-in's own books. They live apart from the register's tables, as the real processor's do. */
export const LEDGER_SCHEMA = `
create schema if not exists payment_stand_in;

create table if not exists payment_stand_in.accounts (
  id text primary key,
  livemode boolean not null,
  -- What an account has to be given first: holds that can be raised, and readers that ask for a tip.
  can_increment boolean not null default false,
  asks_for_tips boolean not null default false
);

create table if not exists payment_stand_in.cards (
  id text primary key,
  brand text not null,
  last4 text not null,
  country text not null,
  declined boolean not null
);

create table if not exists payment_stand_in.intents (
  id text primary key,
  position bigint generated always as identity,
  account text not null,
  livemode boolean not null,
  client_secret text not null unique,
  method_type text not null,
  capture_method text not null,
  can_increment boolean not null,
  status text not null default 'requires_payment_method',
  amount integer not null check (amount > 0),
  tip integer not null default 0,
  held integer not null default 0,
  captured integer not null default 0,
  refunded integer not null default 0,
  application_fee integer not null default 0,
  card_id text references payment_stand_in.cards (id),
  metadata jsonb not null default '{}',
  created_at timestamptz not null default now(),
  check (refunded <= captured)
);

create table if not exists payment_stand_in.refunds (
  id text primary key,
  intent_id text not null references payment_stand_in.intents (id),
  amount integer not null check (amount > 0),
  created_at timestamptz not null default now()
);

create table if not exists payment_stand_in.terminal_locations (
  id text primary key,
  account text not null,
  livemode boolean not null,
  display_name text not null
);

create table if not exists payment_stand_in.readers (
  id text primary key,
  account text not null,
  livemode boolean not null,
  location text not null references payment_stand_in.terminal_locations (id),
  label text not null
);

create table if not exists payment_stand_in.answers (
  livemode boolean not null,
  account text not null,
  key text not null,
  request text not null,
  status integer not null,
  body jsonb not null,
  primary key (livemode, account, key)
);
`;
