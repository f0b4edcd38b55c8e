/*
 * Calculates an article's price from material, wages and overheads, and what is earned with it.
 * Both KalkuliereArtikelPreis overloads fill a local Rechnung: first Kosten, then the sales
 * surcharge, then Ertrag, since each step reads amounts set before it. One overload derives the
 * surcharge from a given price, the other from a list of rates. TakeOver copies the result into
 * the object only if gueltig is still true, so a failed calculation leaves the old amounts.
 */
#include "platform/calc/YArtikelKalkulierer.h"

#include <cmath>

#include "platform/calc/YArbeitsZeit.h"
#include "platform/core/YArchive.h"
#include "platform/core/YDouble.h"
#include "platform/core/YPercent.h"
#include "platform/trade/YKalkMaterialGemeinKosten.h"

struct Y_ArtikelKalkulierer::Rechnung : Betraege {
  Rechnung(const Y_BetragsRunder& runder, Y_Currency lohn, Y_Currency fgk) : runder(runder), lohn(lohn) {
    FertigungsGMKosten = fgk;
    FertigungsKosten = lohn + fgk;
  }

  Y_Currency Runde(double betrag) {
    // Once false, gueltig stays false and every later product becomes zero, so one unusable number
    // rejects the whole calculation.
    gueltig = gueltig && Y_Currency::IsAmount(betrag);
    return gueltig ? runder.Runde(betrag) : Y_Currency();
  }
  Y_Currency Anteil(Y_Currency betrag, double prozent) { return Runde(betrag.ToDouble() * prozent / 100); }

  // rohMenge: overheads count on the material alone, else also on what is cut off.
  void Kosten(const Y_KalkMaterialGemeinKostenListe& material, bool rohMenge, double verschnittSatz, double summeHK,
              double summeSK) {
    for (const Y_KalkMaterialGemeinKosten& eintrag : material) {
      const Y_Currency gesamt = eintrag.GetMaterialKostenGesamt();
      // With material costs of 100, a total of 110 and 10 % offcut, the overhead basis is 100 for
      // rohMenge, else 110 * 110 / 100 = 121.
      const double basis =
          rohMenge ? eintrag.GetMaterialKosten().ToDouble() : gesamt.ToDouble() * (100 + verschnittSatz) / 100;
      einkauf += gesamt;
      MaterialGMKosten += Runde(basis * eintrag.GetZuschlag() / 100);
    }
    VerschnittKosten = Anteil(einkauf, verschnittSatz);
    MaterialKosten = einkauf + VerschnittKosten + MaterialGMKosten;
    HerstellKosten = MaterialKosten + FertigungsKosten;
    // Surcharges build on each other: 1000 with summeHK 10 gives 1100, and summeSK 5 then counts
    // on 1100 and gives 1155.
    HerstellZuschlag = Anteil(HerstellKosten, summeHK);
    SelbstKosten = HerstellKosten + HerstellZuschlag;
    SelbstKostenZuschlag = Anteil(SelbstKosten, summeSK);
    VerkaufsKosten = SelbstKosten + SelbstKostenZuschlag;
  }

  // Each rate is a part of the price that contains it.
  void Zuschlaege(const Y_Real_Array<>& saetze) {
    double zuschlag = 0;  // in percent of VerkaufsKosten
    for (const double satz : saetze) {
      // At 100 % nothing of the price would be left for the costs, so no finite surcharge could
      // reach it.
      gueltig = gueltig && std::isfinite(satz) && satz < 100;
      // A rate of 20 % of the price is 25 % on the costs. A second 20 % counts on the 125 reached
      // so far: 25 + 125 * 25 / 100 = 56.25.
      zuschlag += (100 + zuschlag) * Y_Percent(satz).GetValueInverted() / 100;
    }
    VerkaufsZuschlag = Anteil(VerkaufsKosten, zuschlag);
  }

  void Ertrag(double fixMGK, double fixLohn, double fixFGK, double fixHSK, const Y_ArbeitsZeit& zeit) {
    KalkVerkaufsPreis = VerkaufsKosten + VerkaufsZuschlag;
    FixKostenMGK = Anteil(MaterialGMKosten, fixMGK);
    FixKostenLohn = Anteil(lohn, fixLohn);
    FixKostenFGK = Anteil(FertigungsGMKosten, fixFGK);
    FixKostenHSK = Anteil(HerstellZuschlag, fixHSK);
    FixKostenSBK = FixKostenMGK + FixKostenLohn + FixKostenFGK + FixKostenHSK;
    // Whatever is neither purchase nor fixed counts as variable, including the offcut and
    // SelbstKostenZuschlag. SelbstKosten of 1000 less 400 purchase and 250 fixed leave 350.
    VarKostenKalk = SelbstKosten - einkauf - FixKostenSBK;

    // The ZeroVK amounts come first because the real ones only add the price. In the same example
    // a price of 1300 gives a profit of 300 and a KalkDB of 1300 - 750 = 550, which is the profit
    // plus the fixed 250.
    GewinnKalkZeroVK = -SelbstKosten;
    KalkDBZeroVK = -(einkauf + VarKostenKalk);
    GewinnKalk = KalkVerkaufsPreis + GewinnKalkZeroVK;
    KalkDB = KalkVerkaufsPreis + KalkDBZeroVK;
    const double stunden = zeit.GetArbeitsStunden();
    // Returning here avoids a division by zero; both hourly amounts are then left unset by this
    // step.
    if (AreDoublesEqual(stunden, 0)) return;  // a variant that takes as long as its window
    KalkDBjeStunde = Runde(KalkDB.ToDouble() / stunden);
    KalkDBjeStundeZeroVK = Runde(KalkDBZeroVK.ToDouble() / stunden);
  }

  // Refers to the calculator's own rounder, so a Rechnung must not outlive the call that made it.
  const Y_BetragsRunder& runder;
  const Y_Currency lohn;
  Y_Currency einkauf;
  bool gueltig = true;
};

Y_ArtikelKalkulierer& Y_ArtikelKalkulierer::operator=(const Y_ArtikelKalkulierer& other) {
  m_betraege = other.m_betraege;
  return *this;
}

bool Y_ArtikelKalkulierer::KalkuliereArtikelPreis(const Y_KalkMaterialGemeinKostenListe& material, bool rohMenge,
                                                  double verschnittSatz, Y_Currency lohn, Y_Currency fgk,
                                                  double summeHK, double summeSK, Y_Currency vkPreis, double fixMGK,
                                                  double fixLohn, double fixFGK, double fixHSK,
                                                  const Y_ArbeitsZeit& zeit) {
  Rechnung rechnung(m_runder, lohn, fgk);
  rechnung.Kosten(material, rohMenge, verschnittSatz, summeHK, summeSK);
  // Works backwards from the given price, so the surcharge may be negative: costs of 1155 and a
  // price of 1100 give -55. Ertrag adds it again and arrives at vkPreis.
  rechnung.VerkaufsZuschlag = vkPreis - rechnung.VerkaufsKosten;
  rechnung.Ertrag(fixMGK, fixLohn, fixFGK, fixHSK, zeit);
  return TakeOver(rechnung);
}

bool Y_ArtikelKalkulierer::KalkuliereArtikelPreis(const Y_KalkMaterialGemeinKostenListe& material, bool rohMenge,
                                                  double verschnittSatz, Y_Currency lohn, Y_Currency fgk,
                                                  double summeHK, double summeSK,
                                                  const Y_Real_Array<>& vkZuschlagSaetze, double fixMGK, double fixLohn,
                                                  double fixFGK, double fixHSK, const Y_ArbeitsZeit& zeit) {
  Rechnung rechnung(m_runder, lohn, fgk);
  rechnung.Kosten(material, rohMenge, verschnittSatz, summeHK, summeSK);
  rechnung.Zuschlaege(vkZuschlagSaetze);
  rechnung.Ertrag(fixMGK, fixLohn, fixFGK, fixHSK, zeit);
  return TakeOver(rechnung);
}

bool Y_ArtikelKalkulierer::TakeOver(const Rechnung& rechnung) {
  // Copies only the Betraege part; wage, purchase total, rounder and flag stay behind.
  if (rechnung.gueltig) m_betraege = rechnung;
  return rechnung.gueltig;
}

void Y_ArtikelKalkulierer::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo*) const {
  // The version that LoadFromArchive checks. The amounts follow in the order of Y_KALK_BETRAEGE,
  // so changing that list changes the archive format.
  archive.StoreUByte(1);
#define Y_KALK_STORE(Betrag) m_betraege.Betrag.StoreToArchive(archive);
  Y_KALK_BETRAEGE(Y_KALK_STORE)
}
void Y_ArtikelKalkulierer::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo*) {
  if (archive.LoadVersion(L"Y_ArtikelKalkulierer", 1) == 0) return;
#define Y_KALK_LOAD(Betrag) m_betraege.Betrag.LoadFromArchive(archive);
  Y_KALK_BETRAEGE(Y_KALK_LOAD)
}
