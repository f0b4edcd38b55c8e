// Records of the technical kinds as earlier releases stored them.
#include "lumo/entries/YTechnikArtikelEntry.h"
#include "support/TestTechnik.h"

namespace {
// The stored form of an entry up to the record of its own kind, which is then written by hand.
class AlterSatz {
 public:
  // The own record is found by how it begins today.
  AlterSatz(const IPosTabEntry& entry, int heute, auto erstesFeld, int version) : m_version(version) {
    // anfang is what the own record starts with today, its version byte and first field. The bytes
    // before it are kept, and the older version byte follows them in place of the rest.
    Y_Archive ganz, anfang;
    entry.StoreToArchive(ganz);
    anfang.StoreUByte(heute);
    Y_Fields::ToArchive(anfang)({}, erstesFeld);
    // The last match counts, because the own record stands at the end and the same bytes may occur
    // by chance in the base.
    const auto fund =
        std::ranges::find_end(std::span(ganz.pBuffer(), ganz.Bufsize()), std::span(anfang.pBuffer(), anfang.Bufsize()));
    m_archive.StoreBytes(ganz.pBuffer(), int(fund.data() - ganz.pBuffer()));
    m_archive.StoreUByte(version);
  }
  // Both ends are included. A call outside its range writes nothing, and the order of the calls is
  // the order of the bytes.
  void In(int von, int bis, auto... felder) {
    if (von <= m_version && m_version <= bis) (Y_Fields::ToArchive(m_archive)({}, felder), ...);
  }
  void Seit(int von, auto... felder) { In(von, m_version, felder...); }
  bool Lade(IPosTabEntry& entry) {
    // Reading moves the position in m_archive, so each AlterSatz serves for one load, which has to
    // use up all bytes.
    entry.LoadFromArchive(m_archive);
    return !m_archive.IsDamaged() && m_archive.CurrentPos() == m_archive.Bufsize();
  }

 private:
  int m_version;
  Y_Archive m_archive;
};

using AlteTechnikSaetze = TestTechnik;
constexpr Y_LStringW s_text = L"Text", s_alteArt = L"preis_aus_preistabelle";

TEST_F(AlteTechnikSaetze, AConstructionLoadsFromEveryVersion) {
  const Y_KonstruktionsEntry& fenster = Fenster();
  const Y_TechnikWerte& technik = fenster.GetTechnikWerte();
  Y_TechnikAuswertArt alsText;
  alsText.SetText(s_alteArt);
  for (int v = 6; v <= 30; ++v) {
    SCOPED_TRACE(v);
    // 30 and Technik::Fenster are how the record starts in the current code, and v is the version
    // to be imitated. When the kind gets a new version the 30 has to follow, or the start is not
    // found.
    AlterSatz satz(fenster, 30, Technik::Fenster, v);
    satz.Seit(16, Technik::Fenster);
    satz.Seit(6, technik.m_technicKey);
    satz.Seit(7, technik.m_formKey);
    // The kind of evaluation comes in three forms, and each version has at most one: none in 6 and
    // 7, the bare text from 8 to 25, an object made from that text in 26, the present value from
    // 27.
    satz.In(8, 25, s_alteArt);
    satz.In(26, 26, alsText);
    satz.Seit(27, technik.m_auswertArt);
    satz.Seit(18, s_text);
    satz.Seit(11, s_text);
    satz.In(10, 16, X_Id(), X_String(L"B*H"));
    satz.Seit(9, technik.m_materialListe);
    satz.Seit(20, fenster.GetTechnikInfos());
    satz.Seit(12, Y_AtZubehoerPreisDarst::EinzelPreis().Get());
    satz.Seit(14, technik.m_technikError);
    // Up to 18 the technical data are a length of 4 and the number 4711; from 19 a compressed
    // archive and the data of fenster take their place. Version 15 thus writes false, true, false,
    // 4, 4, 4711.
    satz.In(6, 18, false, true);  // no base data, and four bytes of technical data
    satz.In(15, 18, false, 4);
    satz.In(6, 18, 4, 4711);
    satz.Seit(19, Y_CompressedArchive(), technik.m_technikdaten);
    satz.Seit(21, s_text);
    satz.In(21, 27, X_String(), X_Id(Y_ID(77)));
    satz.Seit(22, fenster.GetPosNbrOnline());
    satz.Seit(28, Y_CETextZuordnungListe());
    satz.Seit(24, Y_ArtikelBAnweisungListe());
    satz.Seit(25, fenster.GetQorvPosInfo());
    satz.Seit(30, Y_AtEinsatzBereich::FensterRandbereich().Get());
    satz.Seit(6, false);
    satz.Seit(23, false);
    satz.Seit(29, true, Y_KonstruktionsAnforderung(true));

    Y_KonstruktionsEntry geladen(posTab);
    ASSERT_TRUE(satz.Lade(geladen)) << Protokoll();
    EXPECT_EQ(geladen.GetAuswertBasis().IsPreisAusPreistabellenAuswertung(), v >= 8);
    EXPECT_EQ(geladen.GetMaterialListe().Anzahl(), v >= 9 ? 2 : 0);
    EXPECT_EQ(geladen.GetTechnikdaten()->LoadInt32(), v <= 18 ? 4711 : fenster.GetTechnikdaten()->LoadInt32());
    EXPECT_EQ(geladen.HasCETextNr(), v >= 21 && v <= 27);
    // The record holds FensterRandbereich only from 30 on, so older ones show the value used when
    // nothing is stored.
    EXPECT_EQ(geladen.GetEinsatzBereich().IsFensterMittenbereich(), v < 30);
    EXPECT_EQ(geladen.UseBelegAnforderungen(), v < 29);
  }
}

TEST_F(AlteTechnikSaetze, AnAttachmentLoadsFromEveryVersion) {
  Y_KonstruktionsEntry& fenster = Fenster({.mitRollladen = true});
  Y_AnbauEntry& rollladen = *fenster.GetAnbauten().at(0);
  // An unusual number, since it is the first field, by which AlterSatz finds the own record.
  const Y_ID gruppe(987654);
  rollladen.SetWarenGruppe(gruppe);
  const Y_TechnikWerte& technik = rollladen.GetTechnikWerte();
  Y_TechnikFormKey form;
  form.SetModulClass(L"ys_rolladen");
  for (int v = 1; v <= 21; ++v) {
    SCOPED_TRACE(v);
    AlterSatz satz(rollladen, 21, gruppe, v);
    satz.Seit(1, gruppe, Y_ID(2), Y_ID(3), Y_ID(4), Y_ID(5));
    satz.Seit(20, Y_ID(6));
    satz.Seit(4, X_Id());
    satz.Seit(2, Technik::Rollladen);
    satz.Seit(13, s_text, technik.m_technikdaten, technik.m_technikdaten, technik.m_technikStatus);
    satz.Seit(3, Y_TechnikModulKey(L"quendroma", L"", L""), form);
    satz.Seit(5, s_text);
    satz.In(17, 20, Y_LStringW(L"39253000"));
    satz.Seit(18, true);
    satz.In(3, 10, s_alteArt);
    satz.Seit(11, technik.m_auswertArt);
    satz.Seit(8, s_text);
    satz.In(3, 6, X_Id(), X_String());
    satz.Seit(3, technik.m_materialListe);
    satz.Seit(9, Y_TechnikInfos());
    satz.Seit(14, Y_AnbauMassVorgaben());
    satz.Seit(15, Y_AtAnbauType::Rollladen().Get());
    satz.Seit(16, technik.m_technikError);
    satz.Seit(6, false);

    Y_AnbauEntry geladen(&fenster);
    ASSERT_TRUE(satz.Lade(geladen)) << Protokoll();
    EXPECT_EQ(geladen.GetIdMwstKey(), Y_ID(5));
    EXPECT_EQ(geladen.IsServiceBased(), v >= 13);
    EXPECT_EQ(geladen.GetFormKey().GetModulClass() == L"ROLLADEN", v >= 3 && v <= 9);
    EXPECT_EQ(geladen.GetLieferInfo().GetWarenTarifNr() == L"39253000", v >= 17 && v <= 20);
    EXPECT_EQ(geladen.HasDatengeber(), v >= 13 && v <= 18);
    // Stored only from 15 on, yet expected for all: versions 1 to 14 have to arrive at Rollladen
    // without it.
    EXPECT_EQ(geladen.GetAnbauTyp(), Y_AtAnbauType::Rollladen());
  }
}

TEST_F(AlteTechnikSaetze, ATechnicalArticleLoadsFromEveryVersion) {
  const auto motor = Fuelle<Y_TechnikArtikelEntry>(posTab, TechnikArtikel());
  const Y_TechnikWerte& technik = motor->GetTechnikWerte();
  // Emptied before the entry is stored, so that the id expected for version 4 cannot come from
  // these data.
  motor->GetDaten().m_datengeber = {};
  Y_TechnikPosStatus status;
  status.SetServiceBased(true);
  for (int v = 1; v <= 5; ++v) {
    SCOPED_TRACE(v);
    AlterSatz satz(*motor, 5, technik.m_technicKey, v);
    satz.Seit(1, Y_TechnikModulKey(L"quendroma", L"", L""), technik.m_formKey);
    satz.Seit(3, Y_TechnikAuswertArt::Preisfindung());
    satz.Seit(1, s_text, technik.m_technikdaten);
    satz.Seit(2, technik.m_materialListe);
    satz.Seit(4, status, technik.m_technikError);

    Y_TechnikArtikelEntry geladen(posTab);
    ASSERT_TRUE(satz.Lade(geladen)) << Protokoll();
    // Versions 1 and 2 store no kind of evaluation and have to fall back on material and times.
    EXPECT_EQ(geladen.GetAuswertBasis().IsMatUndZeitenAuswertung(), v < 3);
    EXPECT_EQ(geladen.IsServiceBased(), v >= 4);
    EXPECT_EQ(geladen.GetIdDatengeber() == X_Id(Y_ID(11001)), v == 4);
  }
}
}  // namespace
