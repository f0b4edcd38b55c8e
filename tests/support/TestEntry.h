/*
 * Answers the large entry interface from plain members, so that code working on entries can run
 * without a real one. A test writes the members directly, hands the object over as IPosTabEntry or
 * Face, and afterwards reads back the members and causes. Calls fall into three groups: those
 * backed by a member, those that do nothing or give a fixed answer, and those that end in NoEditor
 * and throw. Setters store at most their value; SetDirty alone notifies observers. The parts
 * behind the getters for weight, price, quantity and times are borrowed pointers, to be set before
 * these getters are called.
 */
#pragma once
#include <stdexcept>

#include "lumo/postab/IPosTabEntry.h"
#include "lumo/postab/YPosNummer.h"
#include "lumo/postab/YPosTabEntryError.h"
#include "lumo/subentries/YPosTabEntryListe.h"
#include "platform/appfw/YMaterial.h"
#include "platform/appfw/YMultiLanguageRTFText.h"
#include "platform/appfw/YPictureHolder.h"
#include "platform/calc/YAtArtikelPreisBasis.h"
#include "platform/calc/YAtMengenBasis.h"
#include "platform/calc/YAtTextBasis.h"
#include "platform/calc/YAtZubehoerPreisDarst.h"
#include "platform/calc/YBerModus.h"
#include "platform/trade/YKalkSchema.h"
#include "platform/trade/YLieferInfo.h"
#include "platform/trade/YProzent.h"

// An entry whose answers a test sets as plain members. It remembers the causes that it is told; what it has no member
// for is empty or refused. Face: IPosTabEntry or the interface of a level, see TestPosition.h.
template <class Face>
class TestEntryOf : public Face {
  Y_CLASS(TestEntry)
  Y_ID kid{1};
  Y_PosNummer posNbr;
  int stueck = 1;
  Y_Menge menge, gewicht;
  Y_Currency einzelPreis, gesamtPreis;  // as shown
  bool istVerrechnet = false, istSummiert = false, istAlternativ = false;
  // One language and one currency code serve both sides: the getters for Gp and for Mandanten
  // return the same member, so the two cannot differ in a test entry.
  Y_LStringW kurzBez, artikelNr, sprache = L"de", waehrung = L"EUR";
  std::map<Y_LStringW, Y_Menge> modi;  // what FillBerModus answers
  Y_PosTabEntryListe mengenServer;
  // Not owned; null makes HasOwner answer false. The owner must live as long as it can be asked
  // for here.
  IPosTabEntry* owner = nullptr;
  // Parts of an entry, owned by the test. An entry without one may not be asked for it.
  const Y_ArtikelMenge* artikelMenge = nullptr;
  const Y_ArtikelGewicht* artikelGewicht = nullptr;
  const Y_ArtikelPreis* artikelPreis = nullptr;
  const Y_ArtikelZeit* artikelZeit = nullptr;
  // Null is a valid state for the currencies, the settings and the schema, as their getters return
  // the pointer itself or, for the schema, false.
  const Y_Waehrung* gpWaehrung = nullptr;
  const Y_Waehrung* mandantenWaehrung = nullptr;
  const Y_MwstSettings* mwstSettings = nullptr;
  const Y_BelegEinstellung* belegEinstellung = nullptr;
  const Y_KalkSchema* kalkSchema = nullptr;
  Y_AtMengenBasis mengenBasis;
  Y_AtArtikelPreisBasis preisBasis;
  std::vector<IPosTabEntry::AT_CauseForDirty> causes;  // of SetDirty, in order
  std::function<bool(Y_Message&)> answer;              // to ProcessMessage; none: nobody there to ask

  // Searches modi by name without regard to case and takes the first match in map order. With modi
  // holding "Flaeche" as 3, a modus named "FLAECHE" gets 3 and the answer is true; a name that is
  // not listed leaves modus as it came and gives false.
  bool FillBerModus(Y_BerModus& modus) const override {
    for (const auto& [name, wert] : modi) {
      if (name.CompareNoCase(modus.GetName()) != 0) continue;
      modus.SetMenge(wert);
      return true;
    }
    return false;
  }
  void SetDirty(IPosTabEntry::AT_CauseForDirty cause) override {
    // Recorded before the observers hear of it, so that one that looks at causes while being
    // notified already finds this cause at the end.
    causes.push_back(cause);
    this->NotifyObservers();
  }
  // Tests answer first, because calling an empty std::function throws std::bad_function_call;
  // without a handler the message counts as not processed.
  bool ProcessMessage(Y_Message& message) override { return answer && answer(message); }
  const Y_PosTabEntryListe* GetMengenServer() const override { return &mengenServer; }

  const Y_ID& GetKid() const override { return kid; }
  const Y_PosNummer& GetPosNbr() const override { return posNbr; }
  int GetStueck() const override { return stueck; }
  Y_LStringW GetKurzBez() const override { return kurzBez; }
  Y_Menge GetMenge() const override { return menge; }
  Y_Menge GetGewicht() const override { return gewicht; }
  // The view is ignored: every Y_LumoAnsicht gets the same price, so a difference between views
  // needs a derived class.
  Y_Currency GetAuszuweisendenEinzelPreis(Y_LumoAnsicht) const override { return einzelPreis; }
  Y_Currency GetAuszuweisendenGesamtPreis(Y_LumoAnsicht) const override { return gesamtPreis; }
  bool IsVerrechnet() const override { return istVerrechnet; }
  bool IsSummiertesZubehoer() const override { return istSummiert; }
  bool IsAlternativ() const override { return istAlternativ; }
  Y_LStringW GetArtikelNr() const override { return artikelNr; }
  const IPosTabEntry* GetOwner() const override { return owner; }
  IPosTabEntry* GetOwner() override { return owner; }
  bool HasOwner() const override { return owner != nullptr; }
  Y_LStringW GetGpIsoSprachCode() const override { return sprache; }
  Y_LStringW GetMandantenIsoSprachCode() const override { return sprache; }
  Y_LStringW GetGpIsoWaehrungsCode() const override { return waehrung; }
  Y_LStringW GetMandantenIsoWaehrungsCode() const override { return waehrung; }
  const Y_MwstSettings* GetMwstSettings() const override { return mwstSettings; }
  // Copies the schema out only if there is one; on false the caller's object keeps what it held.
  bool GetKalkulationsSchema(Y_KalkSchema& schema) const override {
    if (kalkSchema) schema = *kalkSchema;
    return kalkSchema != nullptr;
  }
  const Y_BelegEinstellung* GetBelegEinstellung() const override { return belegEinstellung; }
  Y_AtMengenBasis GetMengenBasis() const override { return mengenBasis; }
  Y_AtArtikelPreisBasis GetPreisBasis() const override { return preisBasis; }
  // The pointer is followed without a test, so a null one is undefined behaviour and not an
  // exception as with the editors. TestLevel fills the weight and the times; price and quantity
  // remain with the test.
  const Y_ArtikelGewicht& GetArtikelGewicht() const override { return *artikelGewicht; }
  const Y_ArtikelPreis& GetArtikelPreis() const override { return *artikelPreis; }
  const Y_ArtikelMenge& GetArtikelMenge() const override { return *artikelMenge; }
  const Y_ArtikelZeit& GetArtikelZeit() const override { return *artikelZeit; }
  void SetPosNbr(const Y_PosNummer& nummer) override { posNbr = nummer; }
  void SetPosNbr(const Y_LStringW& text) override { posNbr.FromString(text, NoError()); }
  void SetArtikelNr(const Y_LStringW& nummer) override { artikelNr = nummer; }
  // Like the setters around it, it neither records a cause nor notifies anyone. Code that expects
  // a change to be announced has to call SetDirty itself.
  void SetStueck(int anzahl) override { stueck = anzahl; }
  void SetKurzBez(const Y_LStringW& text) override { kurzBez = text; }
  bool ChangeIdTo(const Y_ID& id) override {
    kid = id;
    return true;
  }

  // Replaces the kid by what the mapping returns for it; the owner and the entries in mengenServer
  // are not mapped.
  void MapIds(const IPosTabEntry::IdMapping& map) override { kid = map(kid); }

  // Without an answer
  const Y_PosTabEntryDaten& GetDaten() const override { NoEditor(); }
  // NoEditor never returns and is marked so, which is why a function that owes its caller a
  // reference can do without a return statement.
  Y_PosTabEntryDaten& GetDaten() override { NoEditor(); }
  void StoreToArchive(Y_Archive&, Y_ArchiveInfo*) const override {}
  void LoadFromArchive(Y_Archive&, Y_ArchiveInfo*) override {}
  int ArchiveSize(Y_ArchiveInfo*) const override { return 0; }
  bool ToExchangeItem(Y_ExchangeItem*, Y_ExchangeContainerInfo*) const override { return false; }
  bool FromExchangeItem(const Y_ExchangeItem*, Y_ExchangeContainerInfo*) override { return false; }
  bool Supports(const Y_LStringW&) const override { return false; }
  Y_PosTab* GetPosTab() const override { return nullptr; }
  Y_LStringW GetNotiz(const Y_LStringW&) const override { return {}; }
  Y_Prozent GetMietSatzPrz() const override { return {}; }
  Y_Currency GetEigenAnteilEinzelPreis(Y_LumoAnsicht) const override { return {}; }
  Y_Currency GetEigenAnteilEinzelPreisUnrabattiert(Y_LumoAnsicht) const override { return {}; }
  Y_Prozent GetEigenAnteilEinzelPreisRabatt(Y_LumoAnsicht) const override { return {}; }
  Y_Currency GetEigenAnteilEinzelPreisBasis(Y_LumoAnsicht) const override { return {}; }
  Y_Currency GetEigenAnteilEinzelPreisEk(Y_LumoAnsicht) const override { return {}; }
  // The changeable and the constant getter share m_picture: a change made through this reference
  // shows in GetPicture. SetPicture below drops its argument, so a test that wants a picture has
  // to go this way.
  Y_PictureHolder& GetPictureForChange() override { return m_picture; }
  const Y_PictureHolder& GetPicture() const override { return m_picture; }
  Y_LStringW GetArtikelNrIntern() const override { return {}; }
  Y_LStringW GetAuswertBasisBez() const override { return {}; }
  Y_LStringW GetVermassungsDescription() const override { return {}; }
  Y_LStringW GetSortKz() const override { return {}; }
  Y_ID GetRabattGruppe() const override { return {}; }
  Y_ID GetWarenGruppe() const override { return {}; }
  Y_ID GetProvision() const override { return {}; }
  Y_ID GetErloeskonto() const override { return {}; }
  Y_ID GetFibuKostenStelle() const override { return {}; }
  Y_ID GetIdMwstKey() const override { return {}; }
  Y_ID GetIdMwst2Key() const override { return {}; }
  Y_ID GetIdDbSchema() const override { return {}; }
  X_Id GetIdDatengeber() const override { return {}; }
  const Y_PosTabEntryArt* GetPosArt() const override { return nullptr; }
  Y_PosTabEntryArt* GetPosArt() override { return nullptr; }
  const Y_QuendObjInfo* GetLvPosInfo() const override { return nullptr; }
  Y_QuendObjInfo* GetLvPosInfo() override { return nullptr; }
  // A reference needs an object behind it, hence a default-constructed member that nothing in this
  // class changes. m_fehler serves GetCauseInValid in the same way.
  const Y_LieferInfo& GetLieferInfo() const override { return m_lieferInfo; }
  const Y_PosTabEntryError& GetCauseInValid() const override { return m_fehler; }
  bool GetLangText(Y_ArchiveRef&, Y_LumoAnsicht) const override { return false; }
  bool GetLangText(IRTFStream&, Y_LumoAnsicht) const override { return false; }
  bool GetFormattedLangText(Y_ArchiveRef&, Y_LumoAnsicht, const IPosTextSchema*, Y_Error&) const override {
    return false;
  }
  bool GetFormattedLangText(IRTFStream&, Y_LumoAnsicht, const IPosTextSchema*, Y_Error&) const override {
    return false;
  }
  bool GetRabattSchema(Y_Rabattschema&) const override { return false; }
  bool GetObjektKalkulationSettings(Y_ObjektKalkulationSettings&) const override { return false; }
  Y_ObjKalkKey GetObjKalkKey(int) const override { return {}; }
  const Y_MultiLanguageRTFText& GetMultiLanguageLangText() const override { return m_langText; }
  Y_MultiLanguageRTFText& GetMultiLanguageLangTextForChange() override { return m_langText; }
  Y_AtTextBasis GetTextBasis() const override { return {}; }
  Y_AtZubehoerPreisDarst GetPreisDarst() const override { return {}; }
  // From here on the values are dropped: after SetWarenGruppe, GetWarenGruppe still returns a
  // default-constructed Y_ID. To test with such a value, derive a class that overrides both, or
  // add a member.
  void SetArtikelNrIntern(const Y_LStringW&) override {}
  void SetNotiz(const Y_LStringW&, const Y_LStringW&) override {}
  void SetSortKz(const Y_LStringW&) override {}
  void SetWarenGruppe(const Y_ID&) override {}
  void SetProvision(const Y_ID&) override {}
  void SetErloeskonto(const Y_ID&) override {}
  void SetFibuKostenStelle(const Y_ID&) override {}
  void SetMwst(const Y_ID&) override {}
  void SetMwst2(const Y_ID&) override {}
  bool SetLangText(const Y_ArchiveRef&, Y_LumoAnsicht) override { return false; }
  bool SetLangText(const IRTFStream&, Y_LumoAnsicht) override { return false; }
  void SetKundenRabattFaehig(bool) override {}
  void SetSkontoFaehig(bool) override {}
  void SetSkizzeDrucken(bool) override {}
  void SetZukaufArtikel(bool) override {}
  void SetDienstleistung(bool) override {}
  void SetPicture(const Y_PictureHolder&) override {}
  // Takes ownership and refuses: the object handed in is destroyed with the parameter, so the
  // caller has lost it although the answer is false.
  bool SetPosArt(std::unique_ptr<Y_PosTabEntryArt>) override { return false; }
  bool SetLvPosInfo(std::unique_ptr<Y_QuendObjInfo>) override { return false; }
  bool ResetPosArt() override { return false; }
  bool ResetLvPosInfo() override { return false; }
  // The editors are made by entries of tests that have one.
  std::unique_ptr<Y_PosTabEntryVglKalkPreis> CreateVglKalkPreisBearbeiter(Y_LumoAnsicht, int) override { NoEditor(); }
  // Throws instead of returning null, so a test notices at once that it reached a calculation
  // needing an editor. TestLevel overrides the functions for weight and times.
  std::unique_ptr<Y_PosTabEntryPreis> CreatePreisBearbeiter(Y_LumoAnsicht, int) override { NoEditor(); }
  std::unique_ptr<Y_PosTabEntryZeit> CreateZeitenBearbeiter() override { NoEditor(); }
  std::unique_ptr<Y_PosTabEntryGewicht> CreateGewichtBearbeiter() override { NoEditor(); }
  std::unique_ptr<Y_PosTabEntryMenge> CreateMengenBearbeiter(bool) override { NoEditor(); }
  bool ChangeAuswertungToKalkulation() override { return false; }
  bool RecalcGpPreis() override { return false; }
  // The DoAfter hooks and Visit succeed without doing anything, so callers that stop on false
  // carry on. Visit does not call the visitor.
  bool DoAfterInsert() override { return true; }
  bool DoAfterUpdate() override { return true; }
  bool DoAfterDelete() override { return true; }
  bool DoAfterUebernahme() override { return true; }
  bool DoAfterCopy(const Y_LumoCopySettings&) override { return true; }
  bool Visit(IPosTabEntryVisitor&) override { return true; }
  bool ToViewContainer(Y_ViewContainerSequenz&) const override { return false; }
  bool FromViewContainer(Y_ViewContainer&) override { return false; }
  bool SetPosTabEntryData(Y_ExchangeItemClass&, Y_ErrorLog&) override { return false; }
  bool UpdateZuordnungsDaten(Y_ExchangeItemClass*, const Y_MultiState&, const Y_MultiState&, Y_ErrorLog&) override {
    return false;
  }
  bool UpdateAuswertungsDaten(Y_ExchangeItemClass*, Y_ErrorLog&) override { return false; }
  // Sets found in both cases, to null if the id is not that of this entry, so that no old pointer
  // remains. Only the entry itself is compared, not entries below it: with kid 1, id 1 gives this
  // entry and true, id 2 gives null and false.
  bool ElementKid(const Y_ID& id, IPosTabEntry*& found) override {
    found = ElementKid(id) ? this : nullptr;
    return found != nullptr;
  }
  bool ElementKid(const Y_ID& id) const override { return id == kid; }
  bool ApplyKalkSchema(const Y_KalkSchema&, const Y_ObjektKalkulationSettings&,
                       const Y_OptimierteKalkulationSettings&) override {
    return false;
  }
  bool ApplyKalkSchema(const Y_KalkSchema&, const Y_ObjektKalkulationSettings&) override { return false; }
  bool ApplyKalkSchema(const Y_KalkSchema&) override { return false; }
  bool ApplyRabattSchema(const Y_Rabattschema&, bool) override { return false; }
  bool AktualisiereLangText() override { return false; }
  // Makes a new entry with the default values instead of a copy: after kid was set to 7, the clone
  // still has 1. It is also based on IPosTabEntry whatever Face is, so a dynamic_cast of it to the
  // interface of a level fails.
  std::unique_ptr<IPosTabEntry> Clone() const override { return std::make_unique<TestEntryOf<IPosTabEntry>>(); }
  bool CopyFrom(const IPosTabEntry*) override { return false; }
  bool CopySubPosFrom(const IPosTabEntry*) override { return false; }
  bool CopyFromExceptSubPos(const IPosTabEntry*) override { return false; }
  bool CopyFromImportedPosTabEntry(const IPosTabEntry*) override { return false; }

 protected:
  // Null until the test sets it, even if waehrung holds a code; the code and the currency object
  // are not linked.
  const Y_Waehrung* GetGpWaehrungIntern() const override { return gpWaehrung; }
  const Y_Waehrung* GetMandantenWaehrungIntern() const override { return mandantenWaehrung; }

 private:
  [[noreturn]] static void NoEditor() { throw std::logic_error("TestEntry has no editors"); }

  Y_PictureHolder m_picture;
  Y_LieferInfo m_lieferInfo;
  Y_PosTabEntryError m_fehler;
  Y_MultiLanguageRTFText m_langText;
};
using TestEntry = TestEntryOf<IPosTabEntry>;
