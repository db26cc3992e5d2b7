-- What a hosted project brings along before the first migration: roles, schemas, the sign-in tables.
-- Tables get no rights by default there, so none are given here either.

create role anon nologin noinherit;
create role authenticated nologin noinherit;
create role service_role nologin noinherit bypassrls;

create schema extensions;
create extension pgcrypto schema extensions;
grant usage on schema extensions to anon, authenticated, service_role;

create schema auth;
grant usage on schema auth to anon, authenticated, service_role;

create table auth.users (
  instance_id uuid,
  id uuid primary key,
  aud varchar(255),
  role varchar(255),
  email varchar(255),
  encrypted_password varchar(255),
  email_confirmed_at timestamptz,
  confirmation_token varchar(255),
  recovery_token varchar(255),
  email_change_token_new varchar(255),
  email_change varchar(255),
  email_change_token_current varchar(255) default '',
  phone_change text default '',
  phone_change_token varchar(255) default '',
  reauthentication_token varchar(255) default '',
  last_sign_in_at timestamptz,
  raw_app_meta_data jsonb,
  raw_user_meta_data jsonb,
  is_super_admin boolean,
  phone text,
  created_at timestamptz,
  updated_at timestamptz,
  is_sso_user boolean not null default false,
  is_anonymous boolean not null default false
);
create unique index users_email_partial_key on auth.users (email) where not is_sso_user;

create table auth.identities (
  id uuid primary key default gen_random_uuid(),
  provider_id text not null,
  user_id uuid not null references auth.users (id) on delete cascade,
  identity_data jsonb not null,
  provider text not null,
  last_sign_in_at timestamptz,
  created_at timestamptz,
  updated_at timestamptz,
  email text generated always as (lower(identity_data ->> 'email')) stored,
  unique (provider_id, provider)
);

create table auth.sessions (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references auth.users (id) on delete cascade,
  created_at timestamptz not null default now()
);

create table auth.refresh_tokens (
  token_hash text primary key,
  session_id uuid not null references auth.sessions (id) on delete cascade,
  parent text,
  used_at timestamptz
);

create table auth.sign_in_codes (
  user_id uuid primary key references auth.users (id) on delete cascade,
  code_hash text not null,
  wrong_tries integer not null default 0,
  created_at timestamptz not null default now()
);

create function auth.jwt() returns jsonb language sql stable as
$$ select coalesce(nullif(current_setting('request.jwt.claims', true), ''), '{}')::jsonb $$;

create function auth.uid() returns uuid language sql stable as
$$ select nullif(auth.jwt() ->> 'sub', '')::uuid $$;

create function auth.role() returns text language sql stable as
$$ select auth.jwt() ->> 'role' $$;

create publication supabase_realtime;

-- Keeps which migrations and which demonstration data this database holds.
create schema local;
create table local.applied (name text primary key, hash text not null);

-- Row changes on their way to those who follow them. A notification can't carry a whole row, so it only wakes the server.
create table local.changes (
  id bigint generated always as identity primary key,
  "table" text not null,
  type text not null,
  at timestamptz not null default now(),
  record json,
  old_record json
);
create function local.record_change() returns trigger language plpgsql security definer set search_path = '' as $$
begin
  insert into local.changes ("table", type, record, old_record) values (
    tg_table_name,
    tg_op,
    case when tg_op <> 'DELETE' then to_json(new) end,
    case when tg_op <> 'INSERT' then to_json(old) end
  );
  perform pg_notify('local_changes', '');
  return null;
end
$$;
