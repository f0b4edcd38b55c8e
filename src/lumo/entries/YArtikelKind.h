#pragma once
#include "lumo/entries/YEntryKind.h"
#include "platform/appfw/YAtMontageArt.h"

// What an entry knows of the sales article that it stands for. A kind stores only what it has a use for.
struct Y_ArtikelDaten {
  Y_ID m_artikelId;
  Y_LStringW m_basisArtikelNr, m_elementKennung;
  X_Double m_stangenLaenge;
  Y_AtMontageArt m_montageArt = Y_AtMontageArt::InFertigung();
};

// What the kinds that stand for a sales article do alike, on all three levels. Base: the base of the level.
template <class Base>
class Y_ArtikelKind : public Y_EntryKind<Base>, protected Y_ArtikelDaten {
 public:
  const Y_ID& GetArtikelId() const { return m_artikelId; }
  Y_LStringW GetBasisArtikelNr() const { return m_basisArtikelNr; }
  Y_LStringW GetElementKennung() const { return m_elementKennung; }
  X_Double GetStangenLaenge() const { return m_stangenLaenge; }
  const Y_AtMontageArt& GetMontageArt() const { return m_montageArt; }
  bool IsMontageArtikel() const override;
  bool SupportsGewichtsEdit() const override { return true; }
  bool SupportsNeuAuswertung() const override { return true; }
  bool SupportsVermassungsEdit() const override { return true; }

  // The texts of the article, from which the long text is made
  Y_ExchangeItem* GetVkArtikelData() const { return this->m_textDaten.Get(); }  // null: none
  const Y_ArchiveRef& GetAdditionalArtikelData() const { return this->m_textDaten.GetArchive(); }
  void SetAdditionalArtikelData(const Y_ArchiveRef& daten) { this->m_textDaten.SetArchive(daten); }
  void ResetVkArtikelData() { this->m_textDaten.Reset(); }

  // For those who fill an entry field by field and then mark it dirty
  const Y_ArtikelDaten& GetArtikelDaten() const { return *this; }
  Y_ArtikelDaten& GetArtikelDaten() { return *this; }

  // The price. A change that is refused is reported, but for another basis of an article without stored texts.
  bool SetMontageArt(const Y_AtMontageArt& art) { return this->ChangeMontageArt(m_montageArt, art); }
  bool SetPreisBasis(const Y_LStringW& key) override;
  bool ChangeAuswertungToKalkulation() override;
  bool ApplyKalkSchema(const Y_KalkSchema& schema, const Y_ObjektKalkulationSettings& objekt) override;
  bool ApplyKalkSchema(const Y_KalkSchema& schema) override;
  using Y_EntryKind<Base>::ApplyKalkSchema;
  bool ApplyRabattSchema(const Y_Rabattschema& schema, bool force) override;

 protected:
  using Y_EntryKind<Base>::Y_EntryKind;
  void CopyKindFrom(const IPosTabEntry& other) override;
  bool SetPreisBasisInternTo(const Y_AtArtikelPreisBasis& art);
  bool StoreVkArtikelData(Y_ExchangeItem* data);  // moves the texts out of the record; what is missing is a warning
  const Y_ExchangeItemClass* CopyImportedArtikel(const IPosTabEntry* other);  // with its installation kind

  // Pieces of the records and exchange items
  void MontageArtField(Y_Fields& f, int version, int since);
  void ArtikelItemFields(Y_Fields& f);

  // Steps on master data
  bool ReadArtikel(const Y_StammdatenLeser& leser, bool withMontageArt = true);  // its id and numbers
  bool InitTexte(const Y_StammdatenLeser& leser);                                // basis, stored texts, long text
  bool InitPreisUndTexte(const Y_StammdatenLeser& leser);
  bool RenewTexte(const Y_StammdatenLeser& leser, bool readTextBasis);
  bool RenewSumme(Y_ExchangeItemClass* data, Y_ErrorLog& log, bool withLangText);  // a sum keeps its bases
};

extern template class Y_ArtikelKind<Y_PositionEntry>;
extern template class Y_ArtikelKind<Y_SubPositionEntry>;
extern template class Y_ArtikelKind<Y_FolgeZubehoerEntry>;

const Y_ArtikelDaten* YArtikelDatenVon(const IPosTabEntry& entry);  // null: it stands for no sales article

// What a sum and the entries that it sums have alike: all of their master data but the id and the texts of the article.
void YCopySummenStammdaten(Y_PosTabEntryDaten& target, Y_ArtikelDaten& targetArtikel, const Y_PosTabEntryDaten& source,
                           const Y_ArtikelDaten& sourceArtikel);
template <class Target, class Source>
void YCopySummenStammdaten(Target& target, const Source& source) {
  YCopySummenStammdaten(target.GetDaten(), target.GetArtikelDaten(), source.GetDaten(), source.GetArtikelDaten());
}
// Of these, how it is taxed, discounted and booked. True: something was different.
bool YCopySummenBuchung(Y_PosTabEntryDaten& target, const Y_PosTabEntryDaten& source);
// All, with the article, its texts and the long text
template <class Target, class Source>
void YCopySummenArtikel(Target& target, const Source& source) {
  YCopySummenStammdaten(target, source);
  target.GetArtikelDaten().m_artikelId = source.GetArtikelId();
  target.SetAdditionalArtikelData(source.GetAdditionalArtikelData());
  target.GetDaten().m_langText = source.GetMultiLanguageLangText();
  target.GetDaten().m_textBasis = source.GetTextBasis();
}
