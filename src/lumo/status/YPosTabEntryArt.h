#pragma once
#include "lumo/fwd.h"
#include "platform/core/YID.h"
#include "platform/core/YObject.h"

// What an entry is meant as: standard, on demand, one of a group of alternatives, or part of a supplement. The last two
// name one of the texts of their process.
class Y_PosTabEntryArt : public IObject {
  Y_CLASSNAME(Y_PosTabEntryArt)
  static std::unique_ptr<Y_PosTabEntryArt> CreateObjByClassName(const Y_LStringW& className);  // null: unknown
  // Reads the class name; the caller lets the new object load its record.
  static std::unique_ptr<Y_PosTabEntryArt> CreateFromArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr);
  std::unique_ptr<Y_PosTabEntryArt> Clone() const { return CreateObjByClassName(ClassName()); }
  std::unique_ptr<Y_PosTabEntryArt> CreateCopy() const;  // with key and owner
  bool CopyFrom(const Y_PosTabEntryArt* other);          // false: another kind

  bool IsBedarf() const { return m_art == Art::Bedarf; }
  bool IsNachtrag() const { return m_art == Art::Nachtrag; }
  bool IsAlternativ() const { return m_art == Art::Optional; }
  bool IsOption() const { return IsBedarf() || IsAlternativ(); }  // offered and not sold
  // Null for another kind
  const Y_PosTabEntryArtStandard* GetPosTabEntryArtStandard() const;
  Y_PosTabEntryArtStandard* GetPosTabEntryArtStandard();
  const Y_PosTabEntryArtBedarf* GetPosTabEntryArtBedarf() const;
  Y_PosTabEntryArtBedarf* GetPosTabEntryArtBedarf();
  const Y_PosTabEntryArtOptional* GetPosTabEntryArtOptional() const;
  Y_PosTabEntryArtOptional* GetPosTabEntryArtOptional();
  const Y_PosTabEntryArtNachtrag* GetPosTabEntryArtNachtrag() const;
  Y_PosTabEntryArtNachtrag* GetPosTabEntryArtNachtrag();

  const IPosTabEntry* GetOwner() const { return m_owner; }
  IPosTabEntry* GetOwner() { return m_owner; }
  void SetOwner(IPosTabEntry* owner) { m_owner = owner; }

  Y_ID GetPosArtBeschreibungKey() const { return m_key; }
  // To who looks at supplements, an alternative is standard, and the other way round.
  Y_ID GetNachtragsBeschreibungKey() const { return IsAlternativ() ? s_standardKey : m_key; }
  Y_ID GetAlternativBeschreibungKey() const { return IsNachtrag() ? s_standardKey : m_key; }
  Y_LStringW GetPosArtKurzBez() const;

  // What an entry of this kind becomes when the one above it changes from `bisher` to `neu`. It is what that is, but an
  // option stays one when the other is sold, and remembers that while the other is only offered.
  std::unique_ptr<Y_PosTabEntryArt> CreateUnter(const Y_PosTabEntryArt& neu, const Y_PosTabEntryArt& bisher) const;
  void TakeEigene(const Y_PosTabEntryArt& vorlage) {  // into a copy of the entry
    if (IsOption()) m_eigene = vorlage.m_eigene;
  }
  bool Remembers(const Y_ID& alternative) const { return m_eigene == alternative; }

  // The texts of the owner's process. False: there is none such, and the output stays.
  bool GetAlternativenKurzBez(const Y_ID& kid, Y_LStringW& kurzBez) const;
  bool GetNachtragsKurzBez(const Y_ID& kid, Y_LStringW& kurzBez) const;
  bool FindAlternativeByKurzBez(const Y_LStringW& kurzBez, Y_ID& kid) const;
  bool FindNachtragByKurzBez(const Y_LStringW& kurzBez, Y_ID& kid) const;

  bool FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo* info) const;
  Y_ARCHIVE_OPS
  // A text is found again by its short name, in the process of the owner: set that first.
  Y_EXCHANGE_OPS

 protected:
  enum class Art { Standard, Bedarf, Optional, Nachtrag };
  static constexpr Y_ID s_standardKey{901}, s_bedarfKey{902};
  Y_PosTabEntryArt(Art art, const Y_ID& key) : m_art(art), m_key(key) {}

 private:
  bool HasText() const { return IsAlternativ() || IsNachtrag(); }
  int GetVersion() const { return IsBedarf() || IsNachtrag() ? 1 : 5; }
  const Y_NachtragsTextListe* GetTexte(Art art) const;
  bool GetKurzBez(Art art, const Y_ID& kid, Y_LStringW& kurzBez) const;
  bool FindByKurzBez(Art art, const Y_LStringW& kurzBez, Y_ID& kid) const;

  std::unique_ptr<Y_PosTabEntryArt> CreateEigene() const;

  Art m_art;
  Y_ID m_key;
  std::optional<Y_ID> m_eigene;  // of an option: the key of what it was by itself before the entry above became one
  IPosTabEntry* m_owner = nullptr;
};

class Y_PosTabEntryArtStandard final : public Y_PosTabEntryArt {
  Y_CLASS(Y_PosTabEntryArtStandard)
  Y_PosTabEntryArtStandard() : Y_PosTabEntryArt(Art::Standard, s_standardKey) {}
};

class Y_PosTabEntryArtBedarf final : public Y_PosTabEntryArt {
  Y_CLASS(Y_PosTabEntryArtBedarf)
  Y_PosTabEntryArtBedarf() : Y_PosTabEntryArt(Art::Bedarf, s_bedarfKey) {}
};

class Y_PosTabEntryArtOptional final : public Y_PosTabEntryArt {
  Y_CLASS(Y_PosTabEntryArtOptional)
  explicit Y_PosTabEntryArtOptional(const Y_ID& alternative = {}) : Y_PosTabEntryArt(Art::Optional, alternative) {}
};

class Y_PosTabEntryArtNachtrag final : public Y_PosTabEntryArt {
  Y_CLASS(Y_PosTabEntryArtNachtrag)
  explicit Y_PosTabEntryArtNachtrag(const Y_ID& nachtrag = {}) : Y_PosTabEntryArt(Art::Nachtrag, nachtrag) {}
};
