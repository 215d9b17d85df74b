-- Times are seconds since 1970. Tokens are kept as digests only.
PRAGMA journal_mode = WAL;
PRAGMA synchronous = FULL;
PRAGMA foreign_keys = ON;

CREATE TABLE IF NOT EXISTS accounts (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  email TEXT NOT NULL UNIQUE COLLATE NOCASE,
  password_hash TEXT NOT NULL,
  first_name TEXT NOT NULL,
  last_name TEXT NOT NULL,
  language TEXT NOT NULL,
  persona INTEGER NOT NULL DEFAULT 0,
  failures INTEGER NOT NULL DEFAULT 0,
  signed_in INTEGER NOT NULL DEFAULT 0,
  changed INTEGER NOT NULL DEFAULT 0);

CREATE TABLE IF NOT EXISTS sessions (
  digest TEXT PRIMARY KEY,
  account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
  created INTEGER NOT NULL);
CREATE INDEX IF NOT EXISTS sessions_of_account ON sessions (account);

-- The devices that have signed in. Each has its own count of wrong passwords; accounts.failures is that of all others.
CREATE TABLE IF NOT EXISTS devices (
  account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
  digest TEXT NOT NULL,
  failures INTEGER NOT NULL DEFAULT 0,
  PRIMARY KEY (account, digest));

-- What the link in a mail may do: set a password, or switch to new_email.
CREATE TABLE IF NOT EXISTS tickets (
  digest TEXT PRIMARY KEY,
  account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
  purpose TEXT NOT NULL,
  new_email TEXT NOT NULL,
  expires INTEGER NOT NULL,
  UNIQUE (account, purpose));

-- Who has asked for a ticket: the digest of a device's name or of a session.
CREATE TABLE IF NOT EXISTS askers (
  ticket TEXT PRIMARY KEY REFERENCES tickets ON DELETE CASCADE,
  asker TEXT NOT NULL);

-- A payload waits here for its metadata, so an upload that is cut off changes no item.
CREATE TABLE IF NOT EXISTS uploads (
  session TEXT NOT NULL REFERENCES sessions ON DELETE CASCADE,
  link TEXT NOT NULL,
  account INTEGER NOT NULL,
  created INTEGER NOT NULL,
  size INTEGER NOT NULL,
  payload TEXT NOT NULL,
  PRIMARY KEY (session, link));
CREATE INDEX IF NOT EXISTS uploads_of_account ON uploads (account, size);

-- Two accounts may hold the same ID: a library stays on its computer when another person signs in.
CREATE TABLE IF NOT EXISTS items (
  account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
  id TEXT NOT NULL, link TEXT NOT NULL, old_id TEXT NOT NULL, type TEXT NOT NULL, name TEXT NOT NULL,
  app TEXT NOT NULL, version TEXT NOT NULL, created INTEGER NOT NULL, modified INTEGER NOT NULL,
  deleted INTEGER NOT NULL DEFAULT 0,
  size INTEGER NOT NULL,
  payload TEXT NOT NULL,
  PRIMARY KEY (account, id));
CREATE INDEX IF NOT EXISTS item_sizes ON items (account, size);

CREATE TABLE IF NOT EXISTS shares (
  share TEXT PRIMARY KEY,
  account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
  id TEXT NOT NULL UNIQUE, link TEXT NOT NULL UNIQUE, old_id TEXT NOT NULL, type TEXT NOT NULL, name TEXT NOT NULL,
  app TEXT NOT NULL, version TEXT NOT NULL, created INTEGER NOT NULL, modified INTEGER NOT NULL,
  expires INTEGER NOT NULL,
  size INTEGER NOT NULL,
  payload TEXT NOT NULL);
CREATE INDEX IF NOT EXISTS share_sizes ON shares (account, size);
