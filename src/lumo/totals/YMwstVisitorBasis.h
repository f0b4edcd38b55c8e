#pragma once
#include "lumo/totalstable/ISumTabEntryVisitor.h"
#include "platform/core/YErrorLog.h"
#include "platform/trade/YVisitor.h"

// Carries changed VAT settings into the totals lines of a document; the derived class walks the other tables. A key
// that the settings do not know is replaced by their standard one, with a warning.
class Y_MwstVisitorBasis : public Y_Visitor, public ISumTabEntryVisitor {
  Y_CLASS(Y_MwstVisitorBasis)
  explicit Y_MwstVisitorBasis(IWorkerThread* thread = nullptr) : Y_Visitor(thread) {}
  void SetKeinZweiter(const Y_ID& key) { m_keinZweiter = key; }  // as a second key it gives way to the standard one
  bool DoWork(Y_SumTab& table, const Y_MwstSettings& settings);  // of the lines alone; the caller renews the totals

  bool VisitWarenGruppenRabattEntry(Y_WarenGruppenRabattEntry* zeile) override;
  bool VisitKundenRabattEntry(Y_KundenRabattEntry* zeile) override;
  bool VisitZuAbschlagEntry(Y_ZuAbschlagEntry* zeile) override;
  bool VisitLieferartEntry(Y_LieferartEntry* zeile) override;
  bool VisitZuAbschlagNachMwstEntry(Y_ZuAbschlagNachMwstEntry* zeile) override;
  bool VisitMwstSummenEntry(Y_MwstSummenEntry* zeile) override;

 protected:
  void Begin(const Y_MwstSettings& settings);  // before the first visit
  bool DetermineKeys(Y_ID& key, Y_ID& key2, Y_Error& hinweise) const;
  const Y_ID& GetKeinZweiter() const { return m_keinZweiter; }
  void NoteErsetzungen(Y_Error& hinweise, auto name) {  // under the name of the line
    if (!hinweise.IsEmpty()) hinweise.AddHeadError(name());
    m_ersetzungen.AddWarning(hinweise);
  }
  bool UpdateMwstKeys(IPosTabEntry* entry);
  bool UpdateZeilen(Y_SumTab& table);  // false: aborted, or a line failed and is named in the error
  void ShowErsetzungen();              // the warnings, if there are any

  const Y_MwstSettings* m_mwstSettings = nullptr;
  Y_ErrorLog m_ersetzungen;

 private:
  bool UpdateKeys(class Y_GebuchteZeile& zeile);
  template <class Ziel, class Name>
  bool ReplaceKeys(Ziel& ziel, Y_ID key, Y_ID key2, Name name);

  Y_ID m_keinZweiter;
};
