#pragma once
#include "lumo/measures/YArtikelMenge.h"

// Through this the quantity of an entry is read and changed. It lives for one operation and must not outlive the entry,
// which makes it. Before the first change the entry decides what becomes of the quantities below it. Measures that were
// changed through GetEinzelMengen count, and are priced, when it ends.
class Y_PosTabEntryMenge : public IObject {
  Y_CLASSNAME(Y_PosTabEntryMenge)
  Y_PosTabEntryMenge(const Y_PosTabEntryMenge&) = delete;
  ~Y_PosTabEntryMenge() override;

  // What it tells: as the quantity itself, all in the unit that is shown
  const IEinheit* GetEinheit() const { return m_menge.GetEinheit(Y_ArtikelMenge::AnzeigeEinheit); }
  Y_LStringW GetEinheitKurzBez() const { return m_menge.GetEinheitKurzBez(Y_ArtikelMenge::AnzeigeEinheit); }
  const Y_Menge& GetGesamtMenge() const { return m_menge.GetGesamtMenge(Y_ArtikelMenge::AnzeigeEinheit); }
  const Y_LStringW& GetGesamtMengenFormel() const { return m_menge.GetGesamtMengenFormel(); }
  const Y_AtMengenBasis& GetMengenBasis() const { return m_menge.GetMengenBasis(); }
  const Y_AtVermassungsArt& GetVermassungsArt() const { return m_menge.GetVermassungsArt(); }
  bool GetVermassungsDaten(Y_ViewContainerSequenz& rows) const { return m_menge.GetVermassungsDaten(rows); }
  const Y_MassListe& GetEinzelMengen() const { return m_menge.GetEinzelMengen(); }
  Y_MassListe& GetEinzelMengen();
  int GetNbrOfDimensions() const { return m_menge.GetNbrOfDimensions(); }
  int GetNbrOfValuesPerDimensions() const { return m_menge.GetNbrOfValuesPerDimensions(); }
  bool GetDimensionTextList(Y_String_Array& texte) const { return m_menge.GetDimensionTextList(texte); }
  bool GetPreisTabellenZugriffsMasse(Y_Menge& breite, Y_Menge& hoehe) const {
    return m_menge.GetPreisTabellenZugriffsMasse(breite, hoehe);
  }
  bool GetPreisTabellenZugriffsMasse(Y_ObjArray<Y_Menge>& breiten, Y_ObjArray<Y_Menge>& hoehen, int& anzahl) const {
    return m_menge.GetPreisTabellenZugriffsMasse(breiten, hoehen, anzahl);
  }
  bool HasMindestMengenKorrektur() const { return m_menge.HasMindestMengenKorrektur(); }
  bool IsAufmassAktiv() const { return m_menge.IsAufmassBildenActive(); }
  bool IsMengenHandeingabeActive() const { return m_menge.IsMengenHandeingabeActive(); }
  bool IsMengenFormelBenutzenActive() const { return m_menge.IsMengenFormelBenutzenActive(); }
  bool IsMengeBildenActive() const { return m_menge.IsMengeBildenActive(); }
  bool GetReport(Y_Report& report) const { return m_menge.GetReport(report); }
  bool Visit(IMassVisitor& visitor) { return m_menge.Visit(visitor); }
  int GetStueck() const;  // 0 without entry
  // Adds the units of the total and of every measure. False: one is missing.
  bool GetEinheitenRefs(Y_Kid_Set& kids) const;
  bool GetEinheitenRefs(Y_String_Set& kurzBezen) const;

  // Validators; the last two may ask the user about the decimal separator
  std::unique_ptr<Y_Validator> CreateAnzeigeMengenValidator() const;
  std::unique_ptr<Y_Validator> CreateGesamtMengenValidator() const;  // in the unit of the article
  std::unique_ptr<Y_Validator> CreateMengenFormelValidator(wchar_t decSeparator);
  bool CreateDimensionValidatorList(Y_ValidatorListe& liste, wchar_t decSeparator);

  // Changes. Nothing happens when the value is the one that is there.
  void SetGesamtMenge(double wert);  // only a hand entry
  void SetMengenBasis(const Y_AtMengenBasis& basis);
  void SetMengenFormel(const Y_LStringW& formel);
  bool ChangeEinheitTo(const IEinheit* einheit, bool& changed);
  bool ChangeAnzeigeEinheitTo(const IEinheit* einheit, bool& changed);
  bool ResetMengenBezug() { return m_menge.ResetMengenBezug(); }

 protected:
  Y_PosTabEntryMenge(IPosTabEntry* entry, Y_ArtikelMenge& menge);
  virtual bool HandleMengenChangeEffectOnSubPositions() = 0;
  template <class Entry>
  bool AskOnce();  // the entry, which is one of this kind
  bool TakeVermassung(Y_ViewContainerSequenz& rows, const Y_PosTabEntryListe* mengenServer);  // false: the same
  const Y_PosTabEntryListe* GetMengenServer() const;                                          // null without entry

  IPosTabEntry* const m_entry;  // may be null
  Y_ArtikelMenge& m_menge;

 private:
  template <class Add>
  bool FuerAlleEinheiten(Add add) const;
  Y_Archive GetMasse() const;  // as they are now

  bool m_effectHandled = false;
  std::unique_ptr<const Y_Archive> m_masseVorher;  // before they were handed out for a change
};

class Y_PositionsMenge : public Y_PosTabEntryMenge {
  Y_CLASS(Y_PositionsMenge)
  Y_PositionsMenge(IPositionEntry* entry, Y_ArtikelMenge& menge);
  void SetVermassungsDaten(Y_ViewContainerSequenz& rows);
  void SetAufmassDaten(Y_ViewContainerSequenz& rows);                // measured lists, which hold no formulas
  bool SetMengeBilden(bool on);                                      // from the measures, or by hand; true
  bool HasVermassungChanged() const { return m_vermassungChanged; }  // by SetVermassungsDaten

 protected:
  bool HandleMengenChangeEffectOnSubPositions() override;

 private:
  bool m_vermassungChanged = false;
};

class Y_SubPositionMenge : public Y_PosTabEntryMenge {
  Y_CLASS(Y_SubPositionMenge)
  Y_SubPositionMenge(IZubehoerEntry* entry, Y_ArtikelMenge& menge);
  void SetVermassungsDaten(Y_ViewContainerSequenz& rows) { TakeVermassung(rows, GetMengenServer()); }

 protected:
  bool HandleMengenChangeEffectOnSubPositions() override;
};

class Y_FolgeZubehoerMenge : public Y_PosTabEntryMenge {
  Y_CLASS(Y_FolgeZubehoerMenge)
  Y_FolgeZubehoerMenge(IFolgeZubehoerEntry* entry, Y_ArtikelMenge& menge);
  void SetVermassungsDaten(Y_ViewContainerSequenz& rows) { TakeVermassung(rows, GetMengenServer()); }

 protected:
  bool HandleMengenChangeEffectOnSubPositions() override { return true; }
};

class Y_PosExtensionMenge : public Y_PosTabEntryMenge {
  Y_CLASS(Y_PosExtensionMenge)
  Y_PosExtensionMenge(IPosExtensionEntry* entry, Y_ArtikelMenge& menge);

 protected:
  bool HandleMengenChangeEffectOnSubPositions() override;  // a surcharge notes that its quantity is typed
};
