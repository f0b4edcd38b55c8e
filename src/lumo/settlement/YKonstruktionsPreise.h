#pragma once
#include <functional>
#include <map>

#include "lumo/fwd.h"
#include "platform/core/YLStringW.h"

// What a construction, its attachments and its surcharges cost before the technique module builds it anew.
class Y_KonstruktionsPreise {
 public:
  explicit Y_KonstruktionsPreise(Y_KonstruktionsEntry& konstruktion);
  ~Y_KonstruktionsPreise();

  void Restore() const;  // all of them, whatever the price lists say by now
  // What was agreed, unless the construction has got another list price; of its parts, where theirs is the same too
  void RestoreVereinbarte() const;
  bool HasVereinbarteVerloren() const;

 private:
  void ForEach(const std::function<void(const IPosTabEntry& bisheriger, IPosTabEntry& entry)>& tue) const;
  std::map<Y_LStringW, IPosTabEntry*> GetTeile() const;

  Y_KonstruktionsEntry& m_konstruktion;
  std::map<Y_LStringW, std::unique_ptr<IPosTabEntry>> m_bisherige;
};
