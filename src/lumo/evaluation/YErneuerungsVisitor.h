#pragma once
#include "lumo/evaluation/YAuswertungsVisitorBasis.h"
#include "lumo/postab/IPosTabEntryVisitor.h"

// Asks for each entry the module that knows it, lets the entry take the answer, and goes on with the entries below,
// also after a failure. Attachments travel with their construction.
class Y_ErneuerungsVisitor : public Y_AuswertungsVisitorBasis, public IPosTabEntryVisitor {
  Y_CLASSNAME(Y_ErneuerungsVisitor)
  bool VisitArtikelEntry(Y_ArtikelEntry* entry) override;
  bool VisitTechnikArtikelEntry(Y_TechnikArtikelEntry* entry) override;
  bool VisitFreeArtikelEntry(Y_FreeArtikelEntry* entry) override;
  bool VisitSumPosTabEntry(Y_SumPosTabEntry* entry) override;
  bool VisitSumZubehoerEntry(Y_SumZubehoerEntry* entry) override;
  bool VisitZubehoerEntry(Y_ZubehoerEntry* entry) override;
  bool VisitTechnikZubehoerEntry(Y_TechnikZubehoerEntry* entry) override;
  bool VisitFreeZubehoerEntry(Y_FreeZubehoerEntry* entry) override;
  bool VisitSumFolgeZubehoerEntry(Y_SumFolgeZubehoerEntry* entry) override;
  bool VisitStueckListEntry(Y_StueckListEntry* entry) override;
  bool VisitTechnikStueckListEntry(Y_TechnikStueckListEntry* entry) override;

 protected:
  Y_ErneuerungsVisitor(int mode, IWorkerThread* thread) : Y_AuswertungsVisitorBasis(mode, thread) {}
  static constexpr Y_LStringW s_technikService = L"$renew_technik_pos", s_artikelService = L"$renew_artikelentry",
                              s_zubehoerService = L"$renew_zubehoerentry";

  // What the runs do differently
  virtual IWorkSpace* GetWorkSpace() const = 0;
  virtual bool IsGewaehlt(const IPosTabEntry&) const { return true; }
  virtual bool Prepare(IPosTabEntry&) { return true; }                                   // false: it is not renewed
  virtual bool GetsOnlyLangText(const IPosTabEntry& entry) const = 0;                    // and the module is not asked
  virtual Y_AtArtikelPreisBasis GetPreisBasisFuer(const IPosTabEntry& entry) const = 0;  // empty: as the module says

  // One renewal. A construction is asked for at the data-entry module, all else at the article module.
  bool ProcessEntry(IPosTabEntry& entry, const Y_LStringW& service, const Y_ExchangeItemClass& params);
  bool ProcessArtikelEntry(IPosTabEntry* entry, const Y_ID& artikel, const Y_LStringW& service);
  std::unique_ptr<Y_ExchangeItemClass> AskModule(const IPosTabEntry& entry, const Y_LStringW& service,
                                                 const Y_ExchangeItemClass& params) const;  // null: reported

 private:
  template <class Entry>
  bool Renew(Entry* entry);
  void TakeGesendeteKosten(IPosTabEntry& freier) const;
};
