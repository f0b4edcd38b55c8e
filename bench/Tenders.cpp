// A large tender is read, answered, and handed over into a quote.
#include "Growth.h"
#include "host/Artikel.h"
#include "host/Gebot.h"
#include "lumo/boq/YLvFolgePosAnlageManager.h"
#include "lumo/boq/YLvTabEntryMenge.h"
#include "lumo/documents/YBelegListe.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/pricereports/YBelegStatusReporter.h"
#include "support/TestGaeb.h"

namespace {
// The count is rounded up to whole categories, and a markup item takes the last number of each.
// For 50, first runs through 0, 20 and 40: categories T0, T20 and T40 with 19 items each, so 57
// items, and markup items 20, 40 and 60.
X83::Xml LargeTender(int items) {  // in categories of 20, each with a markup item
  using namespace X83;
  const Xml content = "<Qty>2.5</Qty><QU>m2</QU>" +
                      Description("Fenster", "<Text>" + Paragraph("Dreh-Kipp, dreifach verglast") + "</Text>" + Gap(1));
  Xml categories;
  for (int first = 0; first < items; first += 20) {
    Xml list;
    for (int i = first + 1; i < first + 20; ++i) list += Item(std::to_string(i), content);
    list += Markup(std::to_string(first + 20), "AllInCat");
    categories += Category(std::to_string(first), List(list), "T" + std::to_string(first));
  }
  return Tender(categories);
}

class Bill : public TestGaeb {
 public:
  explicit Bill(int items) : m_file(LargeTender(items)) { Read(); }

  bool Read() { return TryImport(m_file); }
  bool Forget() { return vorgang->DeleteBeleg(lv->GetKid()); }
  bool WriteBid() { return !Export().empty(); }

  bool AnswerEachItem() {  // of a fresh bill, by an article for a new quote
    // The old answers point to entries of an earlier read, so they go before the bill is read
    // again.
    m_answers.clear();
    if (!Read()) return false;
    m_quote = &Neu(L"Y_Angebot");
    for (ILvTabEntry* entry : Table()) {
      if (!entry->IsItemEntry()) continue;
      Y_ErrorLog log;
      bool cancelled = false;
      m_answers.push_back(
          {entry, Y_LvFolgePosAnlageManager(entry, workSpace.get())
                      .CreateArtikel(m_quote->GetPositionsDaten(), Artikel::Sonderteil, log, cancelled)});
    }
    return true;
  }
  // Needs the quote and the answers of AnswerEachItem. The positions are compared with all
  // answers, not with what this call added: 57 answers need 57 positions, and still 57 after
  // AskForMore, so a larger quantity must not bring new lines.
  bool HandOver() {
    Y_BelegListe changed;
    return Gebot::Uebergib(m_answers, changed) && m_quote->GetPositionsDaten()->Anzahl() == int(m_answers.size());
  }
  bool AskForMore() {  // than was handed over
    if (!HandOverOnce()) return false;
    // Adding to the present quantity makes every round ask for more than the last. The first
    // change that fails ends the loop.
    return std::ranges::all_of(m_answers, [changed = false](const Gebot::Antwort& answer) mutable {
      Y_LvTabEntryMenge& quantity = answer.entry->GetArtikelMenge();
      return quantity.ChangeArtikelMengeTo(quantity.GetArtikelMenge().GetValue() + 1, changed);
    });
  }
  // A quote that already has pieces is kept, so AskForMore and ReportStatus work whether or not
  // another job has handed over before.
  bool HandOverOnce() { return (m_quote && m_quote->GetPosStkZahl() > 0) || (AnswerEachItem() && HandOver()); }
  bool ReportStatus() {
    Y_Report report;
    return Y_BelegStatusReporter().DoWork(lv, report);
  }

 private:
  const X83::Xml m_file;
  IBeleg* m_quote = nullptr;
  std::vector<Gebot::Antwort> m_answers;
};

const Growth<Bill> s_tender{
    {"ReadTender", "read a tender", &Bill::Read, &Bill::Forget},
    {"WriteBid", "write a bid", &Bill::WriteBid},
    {"HandOverTender", "hand a tender over into a quote", &Bill::HandOver, &Bill::AnswerEachItem},
    {"HandOverMore", "hand more of it over", &Bill::HandOver, &Bill::AskForMore},
    {"TenderStatusReport", "report of its statuses", &Bill::ReportStatus, &Bill::HandOverOnce}};
}  // namespace
