#pragma once
#include <memory>
#include <vector>

// While the host is called, it or the user may replace or give back what the caller works on: a process, a document or
// its positions. The caller goes on with that afterwards, so it stays alive until a process is reloaded or given back
// outside of any such call.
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

// The rows of a table as they are now, for who calls the host between them: those that he removes then live on as
// above, and have their turn.
auto YHoldZeilen(const auto& zeilen) { return std::vector(zeilen.begin(), zeilen.end()); }
