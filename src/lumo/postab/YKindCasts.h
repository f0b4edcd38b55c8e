#pragma once

// Objects of several kinds behind one interface: it can be asked for each kind, and answers no, or null.
#define Y_ASK_KIND(Kind)                                        \
  virtual bool Is##Kind() const { return false; }               \
  virtual const Y_##Kind* Get##Kind() const { return nullptr; } \
  virtual Y_##Kind* Get##Kind() { return nullptr; }

// Only the kind itself answers otherwise.
#define Y_IS_KIND(Kind)                                       \
  bool Is##Kind() const override { return true; }             \
  const Y_##Kind* Get##Kind() const override { return this; } \
  Y_##Kind* Get##Kind() override { return this; }
