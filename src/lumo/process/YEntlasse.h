#pragma once
#include <memory>

// While the host is called, it or the user may replace what the caller works on: a document that is reloaded, or its
// positions. The caller goes on with that afterwards, so it stays alive until a process is reloaded outside of any such
// call.
void YEntlasse(std::shared_ptr<void> ersetztes);
void YVergissEntlassene();  // nothing happens during such a call

// Rows of a table likewise
void YErsetzeZeile(auto& zeilen, auto pos, auto neue) {
  zeilen.AddTail(std::move(neue));
  zeilen.SwapElements(pos, zeilen.GetLastPos());
  YEntlasse(zeilen.ExtractAliveAt(zeilen.GetLastPos()));
}
void YEntlasseZeilen(auto& zeilen) {
  while (zeilen.Anzahl() > 0) YEntlasse(zeilen.ExtractAliveAt(zeilen.GetLastPos()));
}
