/*
 * Makes the long text of one entry, either by filling a form of the document's text schema or by
 * reading a stored master-data text. Form runs meet in ProcessPosTextFormular, which lends the
 * caller's `daten` to m_textBasisData while Process runs and the field overrides supply the
 * values. The copying methods further down prepare that same `daten` beforehand, so the keys they
 * write have to match those that FillTextField reads. Failures return false, and the details,
 * where there are any, gather in m_error.
 */
#include "lumo/managers/YPosTabEntryTextManager.h"

#include "lumo/managers/YBelegTextManager.h"
#include "lumo/postab/IPosTabEntry.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/pricebases/IAuswerteBasis.h"
#include "lumo/services/YLumoServiceCallProcessor.h"
#include "platform/appfw/YMultiLanguageRTFText.h"
#include "platform/appfw/YRequired.h"
#include "platform/calc/YAtArtikelArt.h"
#include "platform/calc/YAtTextBasis.h"
#include "platform/calc/YPreisTabelle.h"
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YFormatContext.h"
#include "platform/trade/YQuendPrinting.h"
#include "platform/trade/YStammdaten.h"
#include "platform/trade/YXFieldValueFiller.h"

namespace {
// Written by SetPreisTabellenText and CopyText and read back by FillTextField: with differing keys
// the price-table mark would print as empty, without an error.
constexpr Y_LStringW s_preisTabellenText = L"preistabellenlangtext";

bool SetPreisTabellenText(Y_ExchangeItemClass& daten, const Y_MultiLanguageRTFText& text) {
  // The text goes into a fresh item first, so a failed conversion leaves `daten` as it was.
  auto item = std::make_unique<Y_ExchangeItemSequence>(s_preisTabellenText);
  return text.ToExchangeItem(item.get()) && daten.SetItem(std::move(item));
}

// A stored text in the language of the run
bool ReadMarkenText(Y_QuendPrinting::Y_RTFText& druckText, const Y_ExchangeItem* item, const Y_FieldContainerInfo* info,
                    Y_Error& error) {
  // Without a field info there is no format context and so no language to choose; the result is
  // then false and `error` stays untouched.
  const IFormatContext* context = info ? info->GetFormatContext() : nullptr;
  Y_MultiLanguageRTFText text;
  return item && context && text.FromExchangeItem(item) && druckText.Set(text, context->GetISOLanguageCode(), error);
}

bool Supports(const IPosTabEntry& entry, const Y_AtTextBasis& basis, Y_Error& error) {
  return entry.Supports(basis.Get()) || YFail(error, L"ERF_ERR_TEXTBASIS_NOT_SUPPORTED_KEY",
                                              {basis.GetT(), Y_LumoHelper::GetPosTabEntryIdentification(&entry)});
}
}  // namespace

Y_PosTabEntryTextManager::~Y_PosTabEntryTextManager() = default;

// ---- The text of the entry

bool Y_PosTabEntryTextManager::InitLangText(Y_MultiLanguageRTFText& text, Y_AtTextBasis& basis,
                                            const Y_ExchangeItem* daten) {
  // A missing entry fails without a message, an unsupported basis with one. Both leave `text` and
  // `basis` alone, and the calls below may use m_entry freely.
  if (!m_entry || !Supports(*m_entry, basis, m_error)) return false;
  if (basis.IstFormular() ? CreateFormularLangText(text, daten) : CreateHandeingabeLangText(text, daten)) return true;
  // Moves the error out, so that the second attempt starts with an empty m_error and the failed
  // form does not show up in its result.
  YReportError(std::exchange(m_error, {}));
  // Hand entry is the last resort: if its stored text cannot be read either, the entry gets an
  // empty text.
  if (basis.IstHandeingabe()) return Y_LumoHelper::GetEmptyMultiLanguageText(m_entry, text);
  basis = Y_AtTextBasis::Handeingabe();
  // Recurses once at most. A form that fails comes back here as hand entry, and if that fails too,
  // the line for hand entry above ends it. The caller's `basis` has changed by then, so it has to
  // be stored together with the text.
  return InitLangText(text, basis, daten);
}

bool Y_PosTabEntryTextManager::CreateLangText(Y_MultiLanguageRTFText& text, const Y_AtTextBasis& basis,
                                              const Y_ExchangeItem* daten) {
  if (basis.IstHandeingabe()) return true;
  // Stricter than InitLangText, which treats a basis that is not a form as hand entry.
  if (!basis.IstFormular()) return YFail(m_error, L"ERF_ERR_TEXTBASIS_UNKNOWN", {basis.GetT()});
  return CreateFormularLangText(text, daten);
}

bool Y_PosTabEntryTextManager::ChangeTextBasis(Y_MultiLanguageRTFText& text, const Y_AtTextBasis& basis,
                                               const Y_ExchangeItem* daten) {
  if (!m_entry || !Supports(*m_entry, basis, m_error)) return false;
  // Changing to a form replaces the text; changing to hand entry leaves it and only checks that it
  // can be read. The basis is const here, so the caller records the new one.
  return basis.IstFormular() ? CreateFormularLangText(text, daten) : ChangeToHandeingabe(text);
}

// A generated text holds no marks any more, so every readable one can be edited as it is.
bool Y_PosTabEntryTextManager::ChangeToHandeingabe(const Y_MultiLanguageRTFText& text) {
  return std::ranges::all_of(text.GetTexts(), [&](const Y_SingleLanguageRTFText& sprache) {
    IRTFStream stream;
    // The stream is thrown away: reading is merely the test. The first language that fails ends
    // the loop, and its error gets a further detail.
    if (sprache.GetText(stream, m_error)) return true;
    m_error.AddTailDetailError(L"error getting text");
    return false;
  });
}

bool Y_PosTabEntryTextManager::CreateHandeingabeLangText(Y_MultiLanguageRTFText& text, const Y_ExchangeItem* daten) {
  // Master data may hold further languages; the entry keeps those of the company and the partner.
  return GetHandeingabeText(text, daten) && text.RemainLanguages(Y_String_Set(std::array{
                                                m_entry->GetMandantenIsoSprachCode(), m_entry->GetGpIsoSprachCode()}));
}

bool Y_PosTabEntryTextManager::GetHandeingabeText(Y_MultiLanguageRTFText& text, const Y_ExchangeItem* daten) {
  const Y_ExchangeItemClass* texte = YItemClass(daten);
  // A missing key is noted in m_error by YRequiredSequence, whereas `daten` that is null or no
  // class item gives false without a message.
  const Y_ExchangeItemSequence* item = texte ? YRequiredSequence(*texte, GetHandeingabeKey(), &m_error) : nullptr;
  return item && text.FromExchangeItem(item);
}

// ---- Forms

// The text changes only when all its languages could be made.
bool Y_PosTabEntryTextManager::CreateFormularLangText(Y_MultiLanguageRTFText& text, const Y_ExchangeItem* daten) {
  const Y_PosTab* posTab = m_entry ? m_entry->GetPosTab() : nullptr;
  if (!posTab) return false;
  const IPosTextSchema* schema = posTab->GetPosTextSchema();
  if (!schema) return YFail(m_error, L"ERF_ERR_POSTEXTSCHEMA_MISSING");
  Y_MultiLanguageRTFText neu;  // what stands in other languages tells what was
  const auto erzeuge = [&](Y_LumoAnsicht ansicht) {
    const Y_FormatContext context = posTab->GetFormatContext(ansicht);
    IRTFStream stream;
    return ProcessPosTextFormular(stream, schema, context, daten) &&
           neu.SetText(context.GetISOLanguageCode(), stream, m_error);
  };
  // With the same language on both sides one run is enough, as a second would write the same slot
  // of `neu` again. Company "de" and partner "de" give one run, "de" and "en" give two.
  const bool einsprachig = m_entry->GetMandantenIsoSprachCode() == m_entry->GetGpIsoSprachCode();
  if (!erzeuge(Y_LumoAnsicht::Mandant()) || (!einsprachig && !erzeuge(Y_LumoAnsicht::Gp()))) return false;
  text = std::move(neu);
  return true;
}

bool Y_PosTabEntryTextManager::GetFormattedLangText(Y_ArchiveRef& text, Y_LumoAnsicht ansicht,
                                                    const IPosTextSchema* schema, const Y_ExchangeItem* daten) {
  IRTFStream stream;
  auto archive = std::make_unique<Y_Archive>();
  // The archive is handed over after both steps have worked, so on failure the caller keeps the
  // `text` it had.
  if (!GetFormattedLangText(stream, ansicht, schema, daten) || !stream.StoreToArchive(*archive, m_error)) return false;
  text = std::move(archive);
  return true;
}

bool Y_PosTabEntryTextManager::GetFormattedLangText(IRTFStream& text, Y_LumoAnsicht ansicht,
                                                    const IPosTextSchema* schema, const Y_ExchangeItem* daten) {
  const Y_PosTab* posTab = m_entry ? m_entry->GetPosTab() : nullptr;
  // A null schema fails silently here, while CreateFormularLangText reports a missing one.
  return posTab && schema && ProcessPosTextFormular(text, schema, posTab->GetFormatContext(ansicht), daten);
}

bool Y_PosTabEntryTextManager::ProcessPosTextFormular(IRTFStream& text, const IPosTextSchema* schema,
                                                      const IFormatContext& context, const Y_ExchangeItem* daten) {
  const Y_LStringW key = GetFormularKey();
  const Y_ArchiveRef formular = schema->GetFormulare().GetArchive(key);
  if (!formular) return YFail(m_error, L"ERF_ERR_POSTEXTFORMULAR_NOT_FOUND", {key, schema->GetLangBez()});
  Y_Archive reader(*formular);
  // From here on the caller's stream has lost its former content, even if the run fails; when no
  // form is found it is still untouched.
  text.Clear();
  // Borrowed for this run and reset below whether or not Process succeeds, since the pointer must
  // not outlive `daten`. If `daten` is null or no class item, FillTextField fills nothing.
  m_textBasisData = YItemClass(daten);
  const bool ok = Process(reader, &context, text);
  m_textBasisData = nullptr;
  return ok;
}

bool Y_PosTabEntryTextManager::ProcessInitFieldData() {
  const std::optional<Technik> technik = GetTechnik();
  // An entry without a technique needs no tree, and its run goes on with the entry and the stored
  // texts.
  if (!technik) return true;
  if (GetFormatContext()) m_textMarkenBaum = FetchTextMarkenBaum(*technik, GetFormatContext()->GetISOLanguageCode());
  // The tree decides, not m_ohneModul: a call that failed but still left an answer lets the run
  // continue. Without a format context no tree is fetched and the run fails.
  return m_textMarkenBaum != nullptr;
}

bool Y_PosTabEntryTextManager::ProcessCleanupFieldData() {
  // The tree was asked for in the language of one run, so it must not serve the next.
  m_textMarkenBaum.reset();
  return true;
}

bool Y_PosTabEntryTextManager::FillFormField(Y_FieldContainerItem& item, Y_FieldContainerInfo* info) {
  const Y_LStringW key = item.GetKeyPath();
  // The first source that fills the field wins, so a value of the entry hides a stored text under
  // the same key. m_entry needs no check, because both callers of ProcessPosTextFormular have made
  // sure of it.
  return m_entry->FillFieldContainer(key, item, info) || FillTextField(key, item, info) ||
         (m_textMarkenBaum && Y_XFieldValueFiller(*m_textMarkenBaum).FillItem(item, key));
}

bool Y_PosTabEntryTextManager::FillTextField(const Y_LStringW& key, Y_FieldContainerItem& item,
                                             Y_FieldContainerInfo* info) const {
  Y_LStringW marke, rest;
  if (!m_textBasisData || !Y_FieldContainerItem::SplitKey(key, marke, rest)) return false;
  const auto ist = [&](int marken, const Y_LStringW& name) {
    // The bits say which marks this kind of entry knows. A position has 1 | 2 = 3, and 3 & 2 is 2,
    // so it knows the type template; an accessory has 1, and 1 & 2 is 0, so it does not. With 0
    // the test holds for every kind.
    return (GetMarken() & marken) == marken && Y_FieldContainerItem::CompareKeys(marke, name);
  };
  Y_QuendPrinting::Y_RTFText text;
  // A local error, because the method is const and cannot write to m_error; it is reported below
  // instead.
  Y_Error error;
  bool ok = false;
  if (ist(ArtikelMarken, L"POSTEXT_VKARTIKELLANGTEXT")) {
    ok = ReadMarkenText(text, m_textBasisData->GetItemSequence(L"vk_langtext"), info, error);
  } else if (ist(ArtikelMarken, L"POSTEXT_BASISARTIKELLANGTEXT")) {
    const Y_ExchangeItemClass* stored = m_textBasisData->GetItemClass(L"basis_langtext");
    Y_SingleLanguageRTFText einsprachig;
    // This text is stored in a single language, so it is taken whatever the language of the run.
    ok = stored && einsprachig.FromExchangeItem(stored) && text.Set(einsprachig, error);
  } else if (ist(TypVorlageMarke, L"POSTEXT_TYPVORLAGELANGTEXT")) {
    ok = ReadMarkenText(text, m_textBasisData->GetItemSequence(L"langbezeichnung"), info, error);
  } else if (ist(0, L"POSTEXT_PREISTABELLENLANGTEXT")) {  // every kind has it; empty without a table or its texts
    const Y_ExchangeItemSequence* stored = m_textBasisData->GetItemSequence(s_preisTabellenText);
    ok = !stored || stored->GetCount() == 0 || ReadMarkenText(text, stored, info, error);
  }
  YNamed(error.IsEmpty(), error, m_entry);  // which line of a long quote lacks its text
  YReportError(error);
  // A mark that is unknown here, or whose text could not be read, ends with ok false, and
  // FillFormField goes on to the module's tree.
  return ok && text.FillFieldContainer(rest, item, info);
}

Y_LStringW Y_PosTabEntryTextManager::GetFieldKeyWithoutSubField(const Y_LStringW& key) {
  const std::wstring_view text = key;
  for (const Y_LStringW& subField : Y_QuendPrinting::Y_RTFText::GetSubFieldKeys()) {
    // The separator belongs to the compared ending. So a key loses a real last part, while one
    // whose name merely ends in the same letters stays whole.
    const Y_LStringW ende = Y_FieldContainer::GetSeparatorForKeyPath() + subField;
    if (text.ends_with(std::wstring_view(ende))) return Y_LStringW(text.substr(0, text.size() - ende.Length()));
  }
  return key;
}

std::unique_ptr<Y_ExchangeItemClass> Y_PosTabEntryTextManager::FetchTextMarkenBaum(const Technik& technik,
                                                                                   const Y_LStringW& isoCode) {
  Y_ExchangeItemClass anfrage(L"service_data");
  if (!Y_BelegTextManager::AddModulTexte(anfrage, technik.ModulKey.GetModulName(), isoCode, m_error)) return nullptr;
  anfrage.AddItem(L"modulsektion", technik.FormKey.GetSection());
  anfrage.AddItem(L"modulclass", technik.FormKey.GetModulClass());
  // Left out of the request when there is none, instead of being sent empty.
  if (technik.Grunddaten) anfrage.AddItem(L"grunddaten", X_Blob(*technik.Grunddaten));
  anfrage.AddItem(L"technikdaten", X_Blob(technik.Technikdaten));
  if (!CompleteAnfrage(anfrage)) return nullptr;

  Y_String_Set benutzt, felder;
  // Reads the form of the current run, so the tree can be fetched only once that form is loaded.
  GetForm()->EnumUsedFields(benutzt);
  auto& usedFields = anfrage.AddNew<Y_ExchangeItemSequence>(L"usedfields");
  // Several subfields of one mark shrink to the same key, and felder.Add lets it into the request
  // once.
  for (const Y_LStringW& key : benutzt)
    if (const Y_LStringW feld = GetFieldKeyWithoutSubField(key); felder.Add(feld)) usedFields.AddItem(L"field", feld);

  Y_LumoServiceCallProcessor processor(Y_LumoHelper::GetDefaultWorkSpace());
  Y_ExchangeContainerInfo info;
  // Set anew by each fetch, so after a text in two languages it speaks for the second.
  m_ohneModul = !processor.ProcessInputsvcServiceCall(L"$fill_textmarken_baum", anfrage, &info);
  // The error is kept, but the answer is still taken out and handed back.
  if (m_ohneModul) m_error.AddTailError(processor.GetError());
  return processor.ExtractAnswer();
}

// ---- The master-data texts that an entry stores

bool Y_PosTabEntryTextManager::CopyText(Y_ExchangeItemClass& target, Y_ExchangeItemClass& source,
                                        const Y_LStringW& key) {
  // Stores a copy, so the source keeps its item and can serve further entries.
  if (const Y_ExchangeItem* const text = source.GetItem(key)) return target.SetItem(text->CreateCopy());
  return YFail(m_error, L"ERF_ERR_TEXTBASIS_DATA_NOT_FOUND_KEY", {key});
}

bool Y_PosTabEntryTextManager::StoreVkArtikelData(Y_ExchangeItem* target, Y_ExchangeItem* source) {
  return CopyVkArtikelTexte(target, source, true);
}

bool Y_PosTabEntryTextManager::CopyVkArtikelTexte(Y_ExchangeItem* target, Y_ExchangeItem* source,
                                                  bool buildPreisTabellenText) {
  Y_ExchangeItemClass *to = YItemClass(target), *from = YItemClass(source);
  if (!to || !from) return false;
  for (const Y_LStringW& key :
       Y_String_Array{L"vk_bezeichnung", L"vk_langtext", L"basis_bezeichnung", L"basis_langtext"})
    if (!CopyText(*to, *from, key)) return false;

  Y_AtArtikelArt art;
  if (!YReadValue(*from, L"artikelart", art)) return YFail(m_error, L"YAPPFW_ERR_MISSING_XITEM", {L"artikelart"});
  if (!art.IstPreistabelle()) return true;
  if (!YRequiredClass(*from, L"artikelpreistabelle", &m_error)) return false;
  Y_ExchangeItemClass& tabelle = *from->GetItemClass(L"artikelpreistabelle");
  // Builds the text only if the table lacks it and the caller allows it. Otherwise CopyText takes
  // it over, and a missing one becomes an error.
  if (buildPreisTabellenText && !tabelle.GetItem(s_preisTabellenText)) return BuildPreisTabellenText(*to, tabelle);
  return CopyText(*to, tabelle, s_preisTabellenText);
}

bool Y_PosTabEntryTextManager::BuildPreisTabellenText(Y_ExchangeItemClass& target,
                                                      const Y_ExchangeItemClass& tabellenDaten) {
  const Y_ErrorHandlerCookie cookie(m_error);
  Y_PreisTabelle tabelle;
  if (!tabelle.LoadFromStammdaten(tabellenDaten, m_error)) return false;
  Y_LStringW formel;
  // The result is ignored on purpose of the flow: without a formula in the data, `formel` stays
  // empty and the text is made with that.
  YReadValue(tabellenDaten, L"preistabellenformel", formel);
  Y_MultiLanguageRTFText text;
  return tabelle.GetPreisTabellenMarkenText(formel, text) && SetPreisTabellenText(target, text);
}

bool Y_PosTabEntryTextManager::StoreTextBasisData(Y_ExchangeItem* target, Y_ExchangeItem* source) {
  Y_ExchangeItemClass *to = YItemClass(target), *from = YItemClass(source);
  return to && from && GetTechnik() && CopyText(*to, *from, L"langbezeichnung") && UpdateTextBasisData(to, from);
}

// A price that depends on measures comes from a price table.
bool Y_PosTabEntryTextManager::UpdateTextBasisData(Y_ExchangeItem* target, Y_ExchangeItem* source) {
  Y_ExchangeItemClass *to = YItemClass(target), *from = YItemClass(source);
  // An entry that does not depend on measures succeeds with nothing copied; one without a
  // technique fails without a message.
  return to && from && GetTechnik() && (!m_entry->DependsOnVermassung() || CopyText(*to, *from, s_preisTabellenText));
}

// When the article module does not answer, the old text stands.
bool Y_PosTabEntryTextManager::UpdatePreisTabellenLangText(const IAuswerteBasis* basis, Y_ExchangeItem* daten) {
  Y_ExchangeItemClass* texte = YItemClass(daten);
  if (!basis || !m_entry || !texte) return false;
  // A price from elsewhere has no table text to renew, which counts as success and leaves `daten`
  // alone.
  if (!basis->IsPreisAusPreisTabellenAuswertung()) return true;
  const Y_LStringW formel = basis->GetPreisTabFormelUntranslated().GetValue();
  Y_MultiLanguageRTFText text;
  // An empty formula stores an empty text without asking the service, so that the text of an
  // earlier formula does not linger.
  const bool ok = formel.IsEmpty()
                      ? Y_LumoHelper::GetEmptyMultiLanguageText(m_entry, text)
                      : Y_LumoServiceCallProcessor::GetPreisTabellenText(
                            Y_LumoHelper::GetDefaultWorkSpace(), basis->GetPreisTabKurzBez().GetValue(), formel, text);
  return ok && SetPreisTabellenText(*texte, text);
}
