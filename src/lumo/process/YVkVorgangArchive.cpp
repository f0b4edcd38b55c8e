/*
 * Turns a process into a versioned stream and back, and keeps that stream in a record. Storing
 * puts a version byte in front and hands over to the archiver; loading takes the version first,
 * and it decides which fields are read and which are derived. The record holds the stream as a
 * blob beside the class name and number, which are fetched before it, as old streams are told
 * apart by the class name. An import reads another layout: the process without its documents,
 * their count, then one numbered entry for each.
 */
#include "lumo/documents/IBeleg.h"
#include "lumo/documents/YBelegFactory.h"
#include "lumo/documents/YShortBelegListe.h"
#include "lumo/process/YSnapshot.h"
#include "lumo/process/YStorableBeleg.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/production/YAlteAnforderung.h"
#include "platform/core/YStored.h"
#include "platform/store/YDataContainer.h"
#include "platform/store/YDataContainerDef.h"
#include "platform/trade/YStammdaten.h"

// One walk over the fields of a process stores them, or loads them from any version since 4.
class Y_VkVorgang::Archivar {
 public:
  // A new field needs the next number here and as its own "since": after 30 that is Field(x, 31)
  // with s_current at 31. The numbers already given describe stored data and have to stay.
  static constexpr int s_oldest = 4, s_current = 30;
  Archivar(Y_VkVorgang& vorgang, Y_Archive& archive, bool loading, int version)
      : m_vorgang(vorgang),
        m_daten(vorgang.m_daten),
        m_archive(archive),
        m_fields(loading ? Y_Fields::FromArchive(archive) : Y_Fields::ToArchive(archive)),
        m_version(version) {}

  // The order of the sections is the format, in both directions. Some also rest on earlier ones:
  // flags that old versions lack are found by looking through the documents, and the last section
  // goes over their references.
  void Walk(bool withBelege) {
    Identity();
    if (withBelege) Belege();
    Partner();
    Conditions();
    Status();
    Regions();
    Addresses();
    Texts();
    Billing();
  }

 private:
  template <class T>
  bool Field(T& field, int since = s_oldest) {  // false: this version lacks it
    // Storing runs with the current version, so each field is written and the fallbacks behind a
    // false result are for loading alone.
    if (m_version >= since) m_fields({}, field);
    return m_version >= since;
  }
  template <class T>
  T Old(int from, int to) {  // a field that only these versions have
    // Nothing is read or written above the last version, so storing passes by and gets an empty
    // value. Even where the result is dropped the call has to stay: it moves the archive past the
    // old data to the next field.
    T field{};
    if (m_version <= to) Field(field, from);
    return field;
  }

  void Identity() {
    Field(m_vorgang.m_notInitialised);
    X_Id kid = m_vorgang.GetKid();
    Field(kid);
    if (m_fields.IsLoading()) m_vorgang.SetKid(kid.ToKid());
    Field(m_daten.bezeichnung);
    Field(m_daten.nummer);
    Field(m_daten.nummernkreis);
    Field(m_daten.transferNummer, 13);
    Field(m_daten.extSysKey, 29);
  }

  void Belege() {
    if (Field(m_vorgang.m_belege, 8)) return;
    // Versions 4 to 7 hold bare ids instead of references. The list is rebuilt from them, and what
    // it had in the workspace is released first.
    m_vorgang.m_belege.RemoveDependenciesFromWorkSpace();
    if (!m_vorgang.m_belege.SetInitialBelegRefs(Old<Y_Kid_Array>(4, 7)))
      YReportError(L"STD_ERROR", {L"Belegreferenzen konnten nicht initialisiert werden!"});
  }

  void Partner() {
    Field(m_daten.bearbeiter);
    Field(m_daten.bearbeiterName);
    Field(m_daten.erfassungsDatum);
    Y_ID gp = m_daten.gp.GetKid().ToKid();
    Field(gp);
    // An id that is not valid is loaded as null, so that no partner is looked up by it.
    if (m_fields.IsLoading()) m_daten.gp.SetKid(gp.IsValid() ? X_Id(gp) : X_Id());
    // Version 5 has the first of these two strings, version 10 has both, version 14 the second.
    Old<Y_LStringW>(4, 11);
    Old<Y_LStringW>(7, 16);
    Field(m_daten.vertriebsGebiet);
    Field(m_daten.gpAnschrift);
  }

  void Conditions() {
    Field(m_daten.mandantRegion.waehrung);
    Field(m_daten.gpRegion.waehrung);
    // Up to version 27 there was a discount schema alone. It is taken over, with the calculation
    // kind set to a fixed value.
    if (!Field(m_daten.rabatt, 28)) {
      m_daten.rabatt.SetRabattSchema(Old<Y_Rabattschema>(4, 27));
      m_daten.rabatt.SetKdRabBerechnungsArt(Y_AtKdRabBerechnungsArt::QuendKundenRabatt());
    }
    Field(m_daten.kalkSchema);
    Field(m_daten.objKalkVersion, 26);
    Field(m_daten.version, 27);
  }

  void Status() {
    if (!Field(m_vorgang.m_hatHauptAuftrag, 21))
      m_vorgang.m_hatHauptAuftrag = m_vorgang.ContainsBelegOfType(Y_AtVKBelegArt::HauptAuftrag());
    if (!Field(m_vorgang.m_hatLvAbrechnung, 30))
      m_vorgang.m_hatLvAbrechnung = m_vorgang.ContainsBelegOfType(Y_AtVKBelegArt::LvAbrechnung());
    Field(m_vorgang.m_hatLv, 25);                             // older ones note it with their next change
    // Has to come before the status is written, or an outdated one would be stored.
    if (!m_fields.IsLoading()) m_vorgang.GetVorgangStatus();  // which renews it
    Field(m_daten.status, 9);
    m_daten.statusVeraltet = false;
    Old<Y_LStringW>(4, 8);
  }

  void Regions() {
    // Versions 4 and 5 hold only the tax system, which is read straight into the emptied tax data.
    if (!Field(m_daten.mwst, 6)) {
      m_daten.mwst.SetEmpty();
      Field(m_daten.mwst.GetMwstSystem());
    }
    Old<Y_LStringW>(5, 5);
    Field(m_daten.mandantRegion.schema);
    Field(m_daten.gpRegion.schema);
    for (int i = 0; i < 6; ++i) Old<Y_LStringW>(4, 9);
    // The order is the reverse of that of the schemas above. Putting them in line would swap the
    // two languages in stored data.
    Field(m_daten.gpRegion.isoSprachCode);  // here the partner's comes first
    Field(m_daten.mandantRegion.isoSprachCode);
    Field(m_daten.erloesKonto);
    Field(m_daten.kostenStelle);
  }

  void Addresses() {
    Field(m_daten.anschrift);
    Field(m_daten.rechnungsAnschrift);
    Field(m_daten.lieferAnschrift);
    Field(m_daten.itKontakte);
    Field(m_daten.relationen);
    if (Field(m_daten.rechnungsEmpfaenger, 20)) return;
    // Before version 20 the invoice recipients were among the relations, which have just been
    // read. The list is emptied first because splitting off appends to it.
    m_daten.rechnungsEmpfaenger.RemoveAll();
    m_vorgang.SplitOffRechnungsEmpfaenger();
  }

  void Texts() {
    Field(m_daten.dateiAblage);
    Field(m_daten.notiz);
    if (!Field(m_daten.nachtragsTexte, 19)) m_vorgang.InitNachtragsTextListe();
    Field(m_daten.alternativenTexte);
    // Versions 22 and 23 carry the older form, which is converted; before 22 there is nothing to
    // read and it stays reset.
    if (!Field(m_daten.einsatzEmpfehlung, 24)) {
      m_daten.einsatzEmpfehlung.Reset();
      if (m_version >= 22) YLoadAlteAnforderung(m_fields, m_daten.einsatzEmpfehlung);
    }
    Field(m_daten.posTextSchema);
    if (!Field(m_daten.belegTextSchema, 11))
      m_daten.belegTextSchema = Y_UC_BelegTextSchema::GetSystemBelegTextSchemaID();
  }

  void Billing() {
    Y_LStringW art = m_daten.abrechnungsArt.Get();
    Field(art, 14);  // that of 14 and 15 does not count
    // The value of 14 and 15 is read only to get past it. From 16 on it is set when loading;
    // storing leaves the member alone.
    if (m_version < 16) m_daten.abrechnungsArt = Y_AtVorgangAbrechnungsArt::SingleGp();
    else if (m_fields.IsLoading()) m_daten.abrechnungsArt.Set(art);
    if (!Field(m_daten.projektVerzeichnis, 23) && m_version >= 18)
      m_daten.projektVerzeichnis = Y_ProjektVerzeichnisManager::CreateFromLegacy(Old<Y_FileName>(18, 22));
    // Fetching the document tells its kind, which the status update below may then use.
    for (Y_Ref1To1Beleg* ref : m_vorgang.GetStatusIterator())  // where the first versions named no more than an id
      if (m_fields.IsLoading() && ref->GetBelegArt().IsEmpty()) ref->GetObj(&m_vorgang);
    // Version 9 has a status of its own, but it is worked out again like that of the older ones.
    if (m_version < 10) m_vorgang.AktualisiereVorgangStatus();
    // Versions 14 to 20 had neither flag in the stream, so what was derived above is overruled
    // here. The extra byte is the last thing in such a stream, and has to be consumed.
    if (m_version < 14 || m_version > 20 || m_daten.className.GetValue() != L"OBV") return;
    m_vorgang.m_hatHauptAuftrag = true;  // object processes were a class of their own, with a version byte
    m_vorgang.m_hatLv = false;
    m_archive.LoadUByte();
    m_daten.className.SetNull();
  }

  Y_VkVorgang& m_vorgang;
  Daten& m_daten;
  Y_Archive& m_archive;
  Y_Fields m_fields;
  const int m_version;
};

void Y_VkVorgang::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info) const { StoreToArchive(archive, true, info); }
void Y_VkVorgang::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info) { LoadFromArchive(archive, true, info); }

void Y_VkVorgang::StoreToArchive(Y_Archive& archive, bool withBelege, Y_ArchiveInfo*) const {
  archive.StoreUByte(Archivar::s_current);
  // The walk also loads, so it takes a process that is not const. Storing does change it: the
  // status is renewed and no longer counts as outdated.
  Archivar(const_cast<Y_VkVorgang&>(*this), archive, false, Archivar::s_current).Walk(withBelege);
}

void Y_VkVorgang::LoadFromArchive(Y_Archive& archive, bool withBelege, Y_ArchiveInfo*) {
  const int version = Y_Fields::FromArchive(archive).Version(StaticClassName(), Archivar::s_current, Y_Fields::Free,
                                                             Archivar::s_oldest);
  if (version == 0) return;
  // The billing kind noted before the first change belongs to the data now being replaced. Left in
  // place, rejecting changes could bring it back.
  m_abrechnungsArtBefore.reset();
  Archivar(*this, archive, true, version).Walk(withBelege);
}

void Y_VkVorgang::SplitOffRechnungsEmpfaenger() {
  const auto istEmpfaenger = std::mem_fn(&Y_GpToGpRelation::IsRelationTypeRechnungsEmpfaenger);
  // Copy first, then erase: the other way round there would be nothing left to copy.
  std::ranges::copy_if(m_daten.relationen, std::back_inserter(m_daten.rechnungsEmpfaenger), istEmpfaenger);
  std::erase_if(m_daten.relationen, istEmpfaenger);
}

// One that has documents gets all of the others or stays as it is, and has none of them twice.
static bool CanImport(const Y_VkVorgang& vorgang, const Y_Archive& archive, Y_Error& error) {
  // This also ends the recursion: the trial process below is empty, so its own import gets past
  // here at once.
  if (vorgang.GetCountBelege() == 0) return true;
  Y_VkVorgang probe(vorgang.GetWorkSpace());
  // The trial reads from a copy, as the import proper has to read the same data afterwards.
  Y_Archive copy(archive);
  if (!YProbe([&] { return probe.ImportFromArchive(copy, nullptr, error); })) return false;
  // One id in common refuses the whole import: of three documents with the second already here,
  // none is taken.
  for (const Y_Ref1To1Beleg* const ref : probe.GetStatusIterator())
    if (vorgang.GetShortBelegRef(ref->GetKid())) return YFail(error, L"YSTORE_ERR_EXISTS", {ref->GetBelegNummer()});
  return true;
}

bool Y_VkVorgang::ImportFromArchive(Y_Archive& archive, Y_ArchiveInfo* info, Y_Error& error) {
  if (!CanImport(*this, archive, error)) return false;
  const auto readNamed = [&](const Y_LStringW& failure, auto read) {
    Y_LStringW nummer;
    // The number stands in front of each entry, so that a failure can name the entry even if its
    // content cannot be read.
    nummer.LoadFromArchive(archive);
    const Y_ErrorItem message(failure + nummer);
    return YGuarded(error, message, [&] {
      // Damage shows only after reading, so it is asked for last. A reader that returns true on a
      // damaged archive still fails.
      if (read() && !archive.IsDamaged()) return true;
      error.AddTailError(message);
      return false;
    });
  };
  int count = 0;
  const auto readVorgang = [&] {
    LoadFromArchive(archive, false, info);
    // The count is read under the same guard, so a damaged one is reported before the loop relies
    // on it.
    count = archive.LoadCount();
    return true;
  };
  const auto readBeleg = [&] {
    std::unique_ptr<IBeleg> beleg = Y_BelegFactory::CreateBelegFromArchive(this, archive, info);
    if (beleg) beleg->LoadFromArchive(archive, info);
    if (!beleg || archive.IsDamaged()) return false;
    // Added directly and not through InsertBeleg, which would give defaults and renew the status
    // for each. The status follows once, at the end.
    BelegeForChange().AddTail(std::move(beleg));
    return true;
  };
  if (!readNamed(L"Error loading Vorgang: ", readVorgang)) return false;
  for (; count > 0; --count)
    if (!readNamed(L"Error loading Beleg: ", readBeleg)) return false;
  SetInitialised();
  return NoteBelegeChanged();
}

// ---- The record

const Y_DataContainerDef* Y_VkVorgang::GetStaticDataContainerDef() {
  static const Y_DataContainerDef* const shared = [] {
    Y_StorableBeleg::GetStaticDataContainerDef();  // first: two threads may ask for the two, and the map has no lock
    Y_DataContainerDef def(TableName());
    def.SetVersionNumber(2);
    def.AddStorableColumns(ColPrefix());
    def.AddStringColumn(GetColNameClassName(), 50);
    def.AddStringColumn(L"VKV_NUMMER", 50);
    def.AddColumn({L"VKV_DATA", AT_DataType::Blob});
    // A definition already in the map under this name is kept, and its address is the one
    // returned.
    return &GetGlobalDataContainerDefMap().try_emplace(TableName(), def).first->second;
  }();
  return shared;
}

void Y_VkVorgang::ToDataContainer(Y_DataContainer* container) const {
  if (!container) return;
  IStorable::ToDataContainer(container);
  // The values go in the order of the columns above, and loading takes them out in the same order.
  // A change to one needs the others.
  container->AddValue(m_daten.className);
  container->AddValue(m_daten.nummer);
  container->AddValue(X_Blob(m_notInitialised ? Y_ArchiveRef() : YStored(*this)));
}

// What could not be read whole keeps the id and the number of its record, and is never saved over it.
void Y_VkVorgang::FromDataContainer(Y_DataContainer* container) {
  if (!CheckDataCont(container)) return;
  IStorable::FromDataContainer(container);
  X_Blob data;
  container->GetValue(m_daten.className);
  container->GetValue(m_daten.nummer);
  container->GetValue(data);
  // Kept aside because the load overwrites both, perhaps with half of a broken stream.
  const Y_ID kid = GetKid();
  const X_String nummer = m_daten.nummer;
  Y_Error error;
  const bool whole =
      !data.IsNull() && YGuarded(error, Y_ErrorItem(L"Error loading Vorgang: " + nummer.GetValue()), [&] {
        Y_Archive archive(*data.ToKArchiveSC());
        LoadFromArchive(archive);
        // An archive that reads well but carries another id than its record counts as unreadable
        // too.
        return !archive.IsDamaged() && GetKid() == kid;
      });
  if (whole) return SetInitialised();  // only such a process has data, and the next save would drop it
  SetKid(kid);
  m_daten.nummer = nummer;
  // A record without data is reported as well, but not marked as damaged: there is nothing in it
  // that a save could destroy.
  if (!data.IsNull()) SetDamaged(true);
  error.AddHeadErrKey(L"ERR_LUMO_BELEGDATEN_KORRUPT", {nummer.GetValue()});
  YReportError(error);
}

std::unique_ptr<IStorable> Y_VkVorgang::Clone(IWorkSpace* workSpace) const {
  // Gives an empty process in that workspace; no field of this one is carried over.
  return std::make_unique<Y_VkVorgang>(workSpace);
}

std::unique_ptr<IStorableSequenz> Y_VkVorgang::CloneList(IWorkSpace* workSpace) const {
  return std::make_unique<Y_VkVorgangListe>(workSpace);
}
