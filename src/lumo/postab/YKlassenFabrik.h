#pragma once
#include "platform/core/YArchive.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YExchangeItem.h"
#include "platform/core/YKidFactory.h"

// Makes the objects of one family by their class names, whose case does not count.
template <class Basis, class Owner>
class Y_KlassenFabrik {
 public:
  struct Klasse {
    Y_LStringW name;
    std::unique_ptr<Basis> (*create)(Owner* owner, bool neu);
  };

  // neu: with a new id, else to be loaded
  template <class Kind>
  static std::unique_ptr<Basis> Create(Owner* owner, bool neu) {
    return neu ? std::make_unique<Kind>(Y_KidFactory::GetNewKid(), owner) : std::make_unique<Kind>(owner);
  }

  constexpr Y_KlassenFabrik(std::span<const Klasse> klassen, const Y_LStringW& familie)
      : m_klassen(klassen), m_familie(familie) {}

  std::unique_ptr<Basis> ByClassName(Owner* owner, const Y_LStringW& name, bool neu) const {
    for (const Klasse& klasse : m_klassen)
      if (klasse.name.Length() == name.Length() && klasse.name.CompareNoCase(name) == 0)
        return klasse.create(owner, neu);
    Y_Error error;
    error.AddTailError(L"unbekannter " + m_familie + L"-Typ: " + YExcerpt(name));
    YGetActiveErrorHandler().HandleErrors(error);
    return nullptr;
  }

  // Records carry no length, so nothing behind that of an unknown class can be read.
  std::unique_ptr<Basis> FromArchive(Owner* owner, Y_Archive& archive) const {
    Y_LStringW name;
    name.LoadFromArchive(archive);
    std::unique_ptr<Basis> object = archive.IsStopped() ? nullptr : ByClassName(owner, name, false);
    if (!object) archive.SetDamaged();
    return object;
  }

  std::unique_ptr<Basis> FromItem(Owner* owner, const Y_ExchangeItem* item) const {
    return YItemClass(item) ? ByClassName(owner, item->GetName(), false) : nullptr;
  }

 private:
  std::span<const Klasse> m_klassen;
  Y_LStringW m_familie;
};
