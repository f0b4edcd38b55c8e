#pragma once
#include "lumo/postab/YAtSumTabEntryError.h"
#include "lumo/totals/YJeAnsicht.h"
#include "lumo/totalstable/ISumTabEntry.h"
#include "platform/appfw/YMultiLanguageRTFText.h"
#include "platform/core/YKidFactory.h"
#include "platform/trade/YProzent.h"

// The first line of each kind: its names, IsNettoSummenEntry and GetNettoSummenEntry, its visit, its copies, and the
// constructor of a line whose id is loaded afterwards.
#define Y_SUMTAB_ZEILE(Art) \
  Y_CLASS(Y_##Art) \
  explicit Y_##Art(Y_SumTab* table) : Y_##Art(Y_ID(), table) {} \
  Y_IS_KIND(Art) \
  bool Visit(ISumTabEntryVisitor& visitor) override { return visitor.Visit##Art(this); } \
  std::unique_ptr<ISumTabEntry> Clone() const override { \
    return std::make_unique<Y_##Art>(Y_KidFactory::GetNewKid(), GetSumTab()); \
  } \
  std::unique_ptr<ISumTabEntry> CreateCopy(Y_SumTab* table) const override { return Copy(*this, table); } \
  bool CopyFrom(const ISumTabEntry* other) override { return TakeOver(*this, other ? other->Get##Art() : nullptr); }

// What every totals line has: a starting amount, its own amount and the end amount, in each view and rounded as the
// currency of that is, and one percentage. Discounts and deductions are negative. Either the percentage is entered and
// the amounts follow, or the line is absolute and the percentage follows.
class Y_SumTabEntry : public ISumTabEntry {
  Y_CLASSNAME(Y_SumTabEntry)
  Y_SumTabEntry(const Y_ID& kid, Y_SumTab* table) : m_sumTab(table), m_kid(kid) { SetEmpty(); }

  // Storage and exchange
  void StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) const final;
  void LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) final;
  int ArchiveSize(Y_ArchiveInfo* info = nullptr) const final { return YArchiveSize(*this, info); }
  bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const final;
  bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) final;

  // What it tells
  Y_LStringW GetStringKey() const override { return m_kurzBez; }
  bool IsAbschlag() const override { return m_abschlag; }
  bool IsVerrechnet() const override { return m_verrechnet; }
  bool IsAbsolut() const override { return m_absolut; }
  bool HasError() const override { return !m_fehler.IsOhneError(); }
  void GetCauseInValid(Y_Error& error) const override;
  const Y_ID& GetKid() const override { return m_kid; }
  bool ElementKid(const Y_ID& kid) const override { return kid == m_kid; }
  Y_LStringW GetKurzBez() const override { return m_kurzBez; }
  const Y_Prozent& GetZuschlagPrz() const override { return m_prozent; }
  Y_Currency GetAusgangsBetrag(Y_LumoAnsicht ansicht) const override { return m_betraege[ansicht].Ausgang; }
  Y_Currency GetZuschlagBetrag(Y_LumoAnsicht ansicht) const override {
    return m_verrechnet ? Y_Currency() : m_betraege[ansicht].Zuschlag;
  }
  Y_Currency GetEndBetrag(Y_LumoAnsicht ansicht) const override { return m_betraege[ansicht].Ende; }
  Y_Currency ComputeZuschlagAuf(Y_LumoAnsicht ansicht, Y_Currency ausgang) const;  // what its percentage makes of that

  // The document as the line sees it; null or empty without table
  Y_SumTab* GetSumTab() const override { return m_sumTab; }
  const IRegionalschema* GetGpRegschema() const override;
  const IRegionalschema* GetMandantenRegschema() const override;
  const Y_MwstSettings* GetMwstSettings() const override;
  Y_LStringW GetGpIsoSprachCode() const override;
  Y_LStringW GetMandantenIsoSprachCode() const override;
  virtual bool ProcessMessage(Y_Message& message);

  // Print text
  const Y_MultiLanguageRTFText& GetMultiLanguageDruckTxt() const override { return m_druckText; }
  bool GetLangText(Y_ArchiveRef& text, Y_LumoAnsicht ansicht) const override;  // without one in the language it stays
  bool GetLangText(IRTFStream& text, Y_LumoAnsicht ansicht) const override;
  bool SetDruckTxt(Y_LumoAnsicht ansicht, const Y_ArchiveRef& text, Y_Error& error) override;
  bool SetDruckTxt(Y_LumoAnsicht ansicht, const IRTFStream& text, Y_Error& error);
  bool SetMultiLanguageDruckTxt(const Y_MultiLanguageRTFText& text) override;
  bool AktualisiereLangText() override;
  // With what a new line of its kind says, in the languages of its document that it lacks: a copy may be for a partner
  // who reads another one.
  bool CompleteDruckText() override;
  bool FillFieldContainer(const Y_LStringW&, Y_FieldContainerItem&, Y_FieldContainerInfo*) const override {
    return true;
  }

  // Changes. A settled line refuses those of its percentage and its own amount; an amount that cannot be converted is
  // reported and changes nothing.
  void SetSumTab(Y_SumTab* table) override { m_sumTab = table; }
  void SetDirty(AT_CauseForDirty cause) override;
  void SetInValid(const Y_AtSumTabEntryError& error) override;
  void SetKurzBez(const Y_LStringW& text) override;
  bool SetVerrechnet(bool verrechnet) override;
  bool SetZuschlagProzentTo(const Y_Prozent& prozent) override;
  bool SetZuschlagBetragTo(Y_LumoAnsicht ansicht, const Y_Currency& betrag) override;  // makes it absolute
  bool SetAusgangsBetragTo(Y_LumoAnsicht ansicht, const Y_Currency& betrag) override;
  virtual bool SetZuschlagBetragTo(const Y_Currency& gp, const Y_Currency& mandant);  // mode and sign flag stay
  virtual bool SetAusgangsBetragTo(const Y_Currency& gp, const Y_Currency& mandant);
  bool ResetZuschlagProzent(bool isAbschlag) override;
  bool ResetZuschlagBetrag(Y_LumoAnsicht ansicht, bool isAbschlag) override;

  // Life cycle and grid
  bool DoAfterInsert() override { return m_sumTab; }
  bool DoAfterUpdate() override { return true; }
  bool DoAfterDelete() override { return true; }
  bool ToViewContainer(Y_ViewContainerSequenz& rows) const final;
  bool FromViewContainer(Y_ViewContainer& row) override;  // the print text

 protected:
  struct Betraege {
    Y_Currency Ausgang, Ende, Zuschlag;
  };
  enum DrawMode { Normal = 0, Leer = 1, Gesperrt = 2 };
  struct Zellen {  // what the kinds show differently in their grid rows
    Y_LStringW Info;
    double Prozent = 0;
    bool Negativ = false;
    Y_Currency Betrag;
    bool Sichtbar = true;
    DrawMode InfoOhneSymbol = Leer, AusgangMode = Normal, KurzBezMode = Normal, TextMode = Normal;
    DrawMode ProzentMode = Normal, VorzeichenMode = Normal, BetragMode = Normal;
  };

  // What a kind adds; each calls its base first
  virtual void Fields(Y_Fields& f);    // of the archive
  virtual void Exchange(Y_Fields& f);  // of the exchange item
  virtual Zellen GetZellen(Y_LumoAnsicht ansicht) const;
  virtual bool ContainsCriticalTMLangText() const { return false; }  // it shows a date of payment
  virtual void SetIsAbschlagIntern(bool abschlag) { m_abschlag = abschlag; }
  virtual bool CopyBaseDataFrom(const Y_ZuAbschlagBasis* vorlage);

  // By its short name: it is required, and must be one of the document's settings. keiner is written for one without.
  void ExchangeMwstKey(Y_Fields& f, const Y_LStringW& key, Y_ID& kid, const X_String& keiner);
  Zellen GetSummenZellen(Y_LumoAnsicht ansicht) const;  // of a line that only shows a sum
  bool ReadZuAbschlagRow(Y_ViewContainer& row);         // texts, and the percentage or the amount
  void ReadDruckText(Y_ViewContainer& row);
  static Y_LumoAnsicht GetAnsicht(const Y_ViewContainer& row);
  bool IsTabModeSet(int mode) const;
  virtual bool GetStdDruckText(Y_MultiLanguageRTFText&) const { return true; }  // none: the user writes it

  // Arithmetic within one view
  void ChangeAusgangsBetragTo(Y_LumoAnsicht ansicht, Y_Currency betrag);
  void ChangeZuschlagBetragTo(Y_LumoAnsicht ansicht, Y_Currency betrag);
  void ChangeZuschlagProzentTo(const Y_Prozent& prozent);  // in both
  virtual void BerechneZuschlagProzent(Y_LumoAnsicht ansicht);
  void BerechneZuschlagBetrag(Y_LumoAnsicht ansicht);
  void BerechneEndBetrag(Y_LumoAnsicht ansicht);
  bool ConvertZuschlagToGp();  // of an absolute line, by the present rate
  std::optional<Y_Currency> BerechneConvertiertenPreis(Y_LumoAnsicht von, Y_Currency betrag) const;  // none: reported
  const Y_Waehrung* GetWaehrungIntern(Y_LumoAnsicht ansicht) const;
  Y_Currency Runde(Y_LumoAnsicht ansicht, Y_Currency betrag) const;
  IBeleg* FindBeleg(const Y_ID& kid) const;                                    // of the same process; null: none
  static bool Verboten(Y_SourceLocation where = Y_SourceLocation::Current());  // reports the call; false
  void SetEmpty();
  bool IsDirty(AT_KindOfDirty kind) const { return m_dirty.IsStateSet(kind); }

  template <class Zeile>
  static std::unique_ptr<Zeile> Copy(const Zeile& zeile, Y_SumTab* table) {
    auto kopie = std::make_unique<Zeile>(zeile);
    if (table) kopie->SetSumTab(table);
    return kopie;
  }
  template <class Zeile>
  static bool TakeOver(Zeile& zeile, const Zeile* other) {  // all but id and table
    if (!other) return false;
    Y_SumTabEntry& basis = zeile;
    const auto eigene = std::pair(basis.m_kid, basis.m_sumTab);
    zeile = *other;
    std::tie(basis.m_kid, basis.m_sumTab) = eigene;
    return true;
  }

  Y_LStringW m_kurzBez;
  Y_MultiLanguageRTFText m_druckText;
  Y_Prozent m_prozent;
  bool m_absolut = false, m_abschlag = true, m_verrechnet = false;
  Y_JeAnsicht<Betraege> m_betraege;

 private:
  template <class Text>
  bool ReadLangText(Text& text, Y_LumoAnsicht ansicht) const;
  void CompleteBetraege(Y_Fields& f, Y_LumoAnsicht ansicht);
  template <class Text>
  bool WriteDruckText(const Text& text, Y_LumoAnsicht ansicht, Y_Error& error);

  Y_SumTab* m_sumTab;
  Y_ID m_kid;
  Y_AtSumTabEntryError m_fehler;
};
