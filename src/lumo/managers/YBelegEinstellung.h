/*
 * Holds, for one module, the values that new positions of a document start with: price bases,
 * technical base data, add-ons and accessories. The same object carries what the module says about
 * itself, namely its keys, its display text and the support flags. Rules and changes are separate
 * steps, so a caller asks the matching Can method first and makes the change afterwards. Entries
 * of both lists are found, replaced and removed by their kid. A visitor receives the object itself
 * by reference and can change it.
 */
#pragma once
#include "lumo/managers/YBelegEinstellungAnbautenEntry.h"
#include "platform/calc/YStueckListe.h"

// A Visit does not descend: who wants the whole tree walks the lists himself.
class IBelegEinstellungsVisitor {
 public:
  // The visits return true by default, so a visitor overrides just the kinds of object it deals
  // with.
  virtual ~IBelegEinstellungsVisitor() = default;
  virtual bool VisitBelegEinstellungen(Y_BelegEinstellungen&) { return true; }
  virtual bool VisitBelegEinstellung(Y_BelegEinstellung&) { return true; }
  virtual bool VisitBelegEinstellungAnbautenEntry(Y_BelegEinstellungAnbautenEntry&) { return true; }
  virtual bool VisitStcklistenArtikel(Y_StcklistenArtikel&) { return true; }
};

// How positions of one entry module, the articles or a construction module, begin in a document.
class Y_BelegEinstellung : public IObject {
  Y_CLASS(Y_BelegEinstellung)
  static Y_LStringW NichtVorBelegen() { return L"NICHT_VORBELEGEN"; }  // in lists of choices
  void Reset();  // all that the user has chosen; what the module tells about itself stays

  // The module
  bool IsArtikelEinstellung() const { return m_art == Artikel; }
  bool IsKonstruktionEinstellung() const { return m_art == Konstruktion; }
  void SetArtikelEinstellung() { m_art = Artikel; }
  void SetKonstruktionEinstellung() { m_art = Konstruktion; }
  Y_FIELD(Y_TechnikModulKey, TecKey)
  Y_FIELD(Y_TechnikFormKey, FormKey)
  Y_FIELD(Y_LStringW, AnzeigeText)
  bool SupportsAnbauten() const { return m_anbautenSupport; }
  bool SupportsGrunddaten() const { return m_grunddatenSupport; }
  bool SupportsGrunddatenBemerkungen() const { return m_grunddatenBemSupport; }
  void SetAnbautenSupport(bool support) { m_anbautenSupport = support; }
  void SetGrunddatenSupport(bool support) { m_grunddatenSupport = support; }
  void SetGrunddatenBemSupport(bool support) { m_grunddatenBemSupport = support; }
  Y_FIELD(X_Int32, MaxAnzAnbauten)  // null: no limit
  bool InitInputsvcEinstellung(const Y_ExchangeItem* modul);
  // For a module that the document already has, while InitInputsvcEinstellung fills a freshly made
  // object. Y_BelegEinstellungen chooses between the two by looking for the module's key in its
  // list.
  bool UpdateInputsvcEinstellung(const Y_ExchangeItem* modul);
  static bool ReadKey(const Y_ExchangeItem* modul, Y_TechnikModulKey& key);  // false: reported

  // Prices: keys of Y_AtArtikelPreisBasis and Y_AtZubehoerPreisDarst; null, or NichtVorBelegen: the entry keeps its own
#define Y_VORBELEGUNG(Name)                                                    \
 private:                                                                      \
  X_String m_##Name;                                                           \
                                                                               \
 public:                                                                       \
  const X_String& Get##Name() const { return m_##Name; }                       \
  void Set##Name(const X_String& key) { m_##Name = OhneNichtVorBelegen(key); }
  // The macro leaves the access at public, so what follows it stays public too. Its setter turns
  // the marker into a default X_String: after SetPosPreisBasis with NICHT_VORBELEGEN,
  // GetPosPreisBasis returns X_String() and not the marker.
  Y_VORBELEGUNG(PosPreisBasis)
  Y_VORBELEGUNG(ZubPreisBasis)
  Y_VORBELEGUNG(AnbauPreisBasis)
  Y_VORBELEGUNG(ZuschPreisDarst)
#undef Y_VORBELEGUNG
  Y_FIELD(X_String, AnbauAuswertBasis)  // the host's; nothing here reads it
  Y_FIELD(Y_TechnikAuswertArt, AuswertBasis)
  void ResetAuswertBasis() { m_AuswertBasis = {}; }

  // Technical base data
  Y_FIELD(Y_TechnikGrunddaten, Grunddaten)
  void ResetGrunddaten() { m_Grunddaten = {}; }
  // Tests the stored blob, whereas HasGrunddatenMerkmale tests the Merkmale item. One answer does
  // not stand for the other.
  bool HasGrunddaten() const { return bool(m_Grunddaten.GetDatenBlob()); }
  bool HasGrunddatenMerkmale() const { return m_Grunddaten.GetMerkmale(); }
  const Y_ExchangeItem* GetGrunddatenMerkmale() const { return m_Grunddaten.GetMerkmale(); }
  const Y_LStringW& GetGrunddatenKurzBez() const { return m_Grunddaten.GetKurzBez(); }
  void SetGrunddatenKurzBez(const Y_LStringW& text) { m_Grunddaten.SetKurzBez(text); }
  // Getter and setter have the same default for newLine. Whoever passes another text here must
  // pass it to SetGrunddatenBemerkungen too, or the line breaks will not match.
  Y_LStringW GetGrunddatenBemerkungen(const Y_LStringW& newLine = Y_TechnikGrunddaten::GetNewLineText()) const;
  void SetGrunddatenBemerkungen(const Y_LStringW& text,
                                const Y_LStringW& newLine = Y_TechnikGrunddaten::GetNewLineText());
  bool SindBemerkungenKonvertiert() const;  // false: old data, whose remarks the module has yet to tell
  bool CanDisableGrunddaten(bool silent) const;

  // Add-ons. The rules report why not, unless they are to be silent; the changes apply none of them.
  static std::unique_ptr<Y_BelegEinstellungAnbautenEntry> CreateBelegEinstellungsAnbautenEntry();
  static std::unique_ptr<Y_BelegEinstellungAnbautenEntry> CreateImportedBelegEinstellungsAnbautenEntry();
  const Y_BelegEinstellungAnbautenListe& GetAnbautenListe() const { return m_anbauten; }
  Y_BelegEinstellungAnbautenListe& GetAnbautenListe() { return m_anbauten; }
  bool HasAnbauten() const { return !m_anbauten.IsEmpty(); }
  bool CanInsertAnbaute(bool silent) const;
  bool CanDeleteAnbaute(bool silent) const;
  bool CanEditAnbauteTechnikData(const Y_ID& kid) const;
  // The method is const, yet the entry it returns can be changed. The list goes on owning it.
  Y_BelegEinstellungAnbautenEntry* FindAnbaute(const Y_ID& kid) const { return m_anbauten.pFindKey(kid); }
  // The entry comes in by value, so the caller has given it up even when the result is false.
  bool InsertAnbaute(std::unique_ptr<Y_BelegEinstellungAnbautenEntry> anbaute);
  bool UpdateAnbaute(const Y_ID& kid, std::unique_ptr<Y_BelegEinstellungAnbautenEntry> anbaute);
  bool DeleteAnbaute(const Y_ID& kid);
  bool RemoveAllAnbauten();

  // Accessories
  const Y_StueckListe& GetZubehoerListe() const { return m_zubehoere; }
  Y_StueckListe& GetZubehoerListe() { return m_zubehoere; }
  bool HasZubehoere() const { return !m_zubehoere.IsEmpty(); }
  Y_StcklistenArtikel* FindZubehoer(const Y_ID& kid);
  // Takes a const reference, unlike InsertAnbaute, so the caller keeps its own article.
  bool InsertZubehoer(const Y_StcklistenArtikel& artikel);
  bool UpdateZubehoer(const Y_ID& kid, const Y_StcklistenArtikel& artikel);
  bool DeleteZubehoer(const Y_ID& kid);
  bool RemoveAllZubehoere();

  bool Visit(IBelegEinstellungsVisitor& visitor) { return visitor.VisitBelegEinstellung(*this); }
  Y_ARCHIVE_OPS
  Y_EXCHANGE_OPS

 private:
  enum : std::int32_t { Artikel = 1, Konstruktion = 2 };
  // Compares the whole key with the marker and passes a different key through unchanged. It does
  // not check whether that key exists.
  static X_String OhneNichtVorBelegen(const X_String& key) {
    return key == X_String(NichtVorBelegen()) ? X_String() : key;
  }
  void Fields(Y_Fields& f, Y_Archive& archive);
  void Exchange(Y_Fields& f);
  static void VorbelegungField(Y_Fields& f, const Y_LStringW& name, X_String& key, int since = 1);
  void AuswertBasisFields(Y_Fields& f, int version);
  void GrunddatenFields(Y_Fields& f, int version);
  void MarkBemerkungenUnconverted();
  void TakeFormKeyFromTecKey();
  bool ReadModul(const Y_ExchangeItemClass& modul);

  // 0 is neither of the two kinds: in a new object IsArtikelEinstellung and
  // IsKonstruktionEinstellung both return false until a kind is set.
  std::int32_t m_art = 0;
  bool m_anbautenSupport = false, m_grunddatenSupport = false, m_grunddatenBemSupport = false;
  Y_StueckListe m_zubehoere;
  Y_BelegEinstellungAnbautenListe m_anbauten;
};

// The search here needs the full key. Y_BelegEinstellungen::GetEinstellung is looser, as it
// compares just module name and section and ignores case.
class Y_BelegEinstellungsListe : public Y_PtrArray<Y_BelegEinstellung, Y_ListSingleTyp> {
 public:
  Y_BelegEinstellung* FindBelegEinstellung(const Y_TechnikModulKey& key) const;  // exactly this key
  Y_EXCHANGE_OPS
};
