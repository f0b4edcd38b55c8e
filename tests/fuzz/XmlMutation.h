/*
 * Replaces libFuzzer's changes of bytes by changes to a parsed XML tree. Both hooks at the end
 * load the input, make one change and write the tree back in compact form. Change picks an element
 * and alters the structure around it or, more often, some values according to their t attribute.
 * Graft brings in a branch of a second file. The hooks are ordinary functions defined here, so
 * only one source file of a target may include this.
 */
#pragma once
// A target that includes this has its files changed as trees: most changes of bytes would end in the XML parser.
#include <pugixml.hpp>

#include <sstream>

#include "Mutation.h"
#include "platform/core/YArchive.h"
#include "platform/core/YBase64.h"
#include "platform/core/YError.h"

class XmlMutation : public Mutation {
 public:
  using Mutation::Mutation;

  // Must succeed before anything else is called: the other methods draw from the element list,
  // which must not be empty.
  bool Load(const std::uint8_t* data, std::size_t size) { return m_file.Load(data, size); }
  std::size_t Save(std::uint8_t* data, std::size_t maxSize) const {  // 0: too long
    std::ostringstream stream;
    m_file.document.save(stream, "", pugi::format_raw | pugi::format_no_declaration, pugi::encoding_utf8);
    const std::string_view xml = stream.view();
    return xml.size() > maxSize ? 0 : xml.copy(reinterpret_cast<char*>(data), maxSize);
  }

  void Change() {
    pugi::xml_node element = OneOf(m_file.elements);
    // Ten of the sixteen cases fall to default and change values. Removing nodes leaves stale
    // handles in elements, so a tree gets one change of structure and is then only saved.
    switch (Below(16)) {
      case 0: element.parent().remove_child(element); break;
      case 1: element.remove_children(); break;
      case 2: Repeat(Above(element)); break;
      // The name is copied first, because the sibling found may be this very element.
      case 3: element.set_name(std::string(Sibling(element).name()).c_str()); break;
      case 4: Above(element).append_copy(Above(OneOf(m_file.elements))); break;
      case 5: ChangeAttribute(element); break;
      default:
        // The first element is the root. If it has a type, two of three calls change typed values;
        // otherwise one to four elements of any kind are changed.
        if (m_file.elements.front().attribute("t") && Below(3)) return ChangeNumbers();
        for (std::size_t count = 1 + Below(4); count > 0; --count) ChangeValue(OneOf(m_file.elements));
    }
  }
  void Graft(const std::uint8_t* data, std::size_t size) {  // a branch of another file, where that has it if possible
    File other;
    if (!other.Load(data, size)) return;
    const pugi::xml_node branch = Above(OneOf(other.elements));
    // If the branch is the root of its file, its parent is the document, which has no name.
    // Nothing fits then, and any element takes it.
    pugi::xml_node parent = Named(branch.parent().name());
    // The copy belongs to this tree, so other may end with the function.
    parent.prepend_copy(branch);
  }

 private:
  struct File : pugi::xml_tree_walker {
    bool Load(const std::uint8_t* data, std::size_t size) {
      // load_buffer works on its own copy, which lets Save write to the same memory that was
      // loaded.
      return document.load_buffer(data, size) && document.traverse(*this) && !elements.empty();
    }
    bool for_each(pugi::xml_node& node) override {
      if (node.type() == pugi::node_element) elements.push_back(node);
      return true;
    }
    pugi::xml_document document;
    std::vector<pugi::xml_node> elements;
  };

  // Nearly all elements are values. This gives their lists and lines a chance.
  pugi::xml_node Above(pugi::xml_node element) {
    while (Below(2) && element.parent() != element.root()) element = element.parent();
    // Each step up has a chance of one half: the element itself comes back in half of the calls,
    // its parent in a quarter. The climb stops at the root element.
    return element;
  }
  // Starts at a random place and wraps around: with five elements and a start of 3 the order is 3,
  // 4, 0, 1, 2.
  pugi::xml_node Find(auto fits) {  // any, where none fits
    const std::size_t count = m_file.elements.size(), start = Below(count);
    for (std::size_t i = 0; i < count; ++i)
      if (const pugi::xml_node element = m_file.elements[(start + i) % count]; fits(element)) return element;
    return m_file.elements[start];
  }
  pugi::xml_node Named(std::string_view name) {
    return Find([&](pugi::xml_node element) { return element.name() == name; });
  }
  pugi::xml_node Sibling(pugi::xml_node element) {  // or what might have been one
    // Parents are compared by name only, so a line of another list of the same kind also counts.
    return Find([&](pugi::xml_node other) { return !std::strcmp(other.parent().name(), element.parent().name()); });
  }

  static void Repeat(pugi::xml_node element) { element.parent().insert_copy_after(element, element); }

  void ChangeAttribute(pugi::xml_node element) {
    const std::vector attributes(element.attributes_begin(), element.attributes_end());
    // One in four, and every element without attributes, gets a null mark. Of the others a third
    // lose an attribute and the rest get a changed value.
    if (attributes.empty() || !Below(4)) element.append_attribute("null") = "1";
    else if (pugi::xml_attribute attribute = OneOf(attributes); !Below(3)) element.remove_attribute(attribute);
    else attribute = Changed(attribute.value(), Named(element.name()).attribute(attribute.name()).value()).c_str();
  }

  // A process has thousands, and a reader refuses them less often than a text that is no key.
  void ChangeNumbers() {
    // int is listed twice, so it is drawn twice as often as the others.
    static constexpr std::string_view types[] = {"int", "int", "double", "money", "bool", "id", "date"};
    const std::string_view type = OneOf(types);
    for (std::size_t count = 1 + Below(Below(2) ? 3 : 20); count > 0; --count)
      ChangeValue(Find([&](pugi::xml_node element) {
        // Version numbers are passed over. If no element has the type, Find still returns one, and
        // that is changed instead.
        return element.attribute("t").value() == type && !std::strstr(element.name(), "version");
      }));
  }

  // Goes down to the first value inside the element, so that a list does not have its children
  // replaced by text.
  void ChangeValue(pugi::xml_node element) {
    while (element.first_child().type() == pugi::node_element) element = element.first_child();
    const std::string_view type = element.attribute("t").value();
    const pugi::xml_node other = Below(2) ? Named(element.name()) : Find([&](pugi::xml_node candidate) {
      return candidate.text() && candidate.attribute("t").value() == type;
    });
    element.remove_attribute("null");
    // An id is usually swapped for that of another element, which gives a reference that exists
    // but is the wrong one. One in four becomes -1.
    element.text() = (type == "blob" ? ChangedBlob(element.child_value())
                      : type == "id" ? std::string(Below(4) ? other.child_value() : "-1")
                                     : Changed(element.child_value(), other.child_value(), type))
                         .c_str();
  }

  std::string Changed(std::string value, const char* other, std::string_view type = {}) {
    static constexpr const char* counts[] = {"0",  "1",   "2",    "3",      "-1",         "-100",
                                             "99", "100", "5000", "100000", "2147483647", "-2147483648"};
    static constexpr const char* amounts[] = {"0.0001", "-0.5", "99.9999", "3000000000", "-900000000000000"};
    static constexpr const char* numbers[] = {"1e-300", "1e19", "1.7e308", "-1.7e308"};
    static constexpr const char* dates[] = {"0001-01-01", "1899-12-30", "2028-02-29", "9999-12-31"};
    static constexpr const char* texts[] = {"",    " ",  "../../x", "/tmp/x", "%1%s{\\", "1.1.1.1.1.1.1.1.1.1",
                                            "1/0", "ß😀"};
    const bool isNumber = !value.empty() && value.find_first_not_of("-.0123456789") == value.npos;
    // Comes before the random choices, so a truth value is always flipped; an empty one becomes
    // true.
    if (type == "bool" || value == "true" || value == "false") return value == "true" ? "false" : "true";
    if (!Below(4)) return other;
    // Only the first ten characters are replaced, so a time behind the date stays:
    // 2027-03-22T08:00 can become 9999-12-31T08:00.
    if (type == "date" || type == "datetime") return OneOf(dates) + value.erase(0, 10);
    if (type == "int" && Below(3) == 0) return "2147483647";
    // An untyped number that gets here takes a count in half of the cases, an amount in a quarter
    // and a floating-point value in an eighth; the rest is treated as text.
    if (type == "int" || (isNumber && Below(2))) return OneOf(counts);
    if (type == "money" || (isNumber && Below(2))) return OneOf(amounts);
    if (type == "double" || (isNumber && Below(2))) return OneOf(numbers);
    if (Below(2)) return Below(8) ? OneOf(texts) : std::string(3000, '9');
    const std::size_t size = value.size();
    // The string grows by 16 bytes first to give the mutation room, and is then cut to the length
    // it returns.
    value.resize(size + 16);
    value.resize(LLVMFuzzerMutate(reinterpret_cast<std::uint8_t*>(value.data()), size, value.size()));
    return value;
  }

  std::string ChangedBlob(std::string_view base64) {  // with a checksum that fits
    const auto packed = YFromBase64(base64);
    const Y_ArchiveRef old = packed ? Y_Archive::Unpack(*packed, NoError()) : Y_ArchiveRef();
    std::vector<std::uint8_t> bytes;
    // If unpacking fails, bytes stays empty; ChangeInPlace leaves anything under 16 bytes alone,
    // and an empty archive is packed.
    if (old) bytes.assign(old->pBuffer(), old->pBuffer() + old->Bufsize());
    ChangeInPlace(bytes);
    Y_Archive archive;
    // One in eight is cut off at a random length.
    archive.StoreBytes(bytes.data(), int(Below(8) ? bytes.size() : Below(bytes.size())));
    return YToBase64(archive.Pack());
  }

  File m_file;
};

extern "C" std::size_t LLVMFuzzerCustomMutator(std::uint8_t* data, std::size_t size, std::size_t maxSize,
                                               unsigned seed) {
  XmlMutation mutation(seed);
  // One call in thirty, and any file that does not parse, gets the ordinary change of bytes.
  if (!mutation.Below(30) || !mutation.Load(data, size)) return LLVMFuzzerMutate(data, size, maxSize);
  mutation.Change();
  return mutation.Save(data, maxSize);
}

extern "C" std::size_t LLVMFuzzerCustomCrossOver(const std::uint8_t* data, std::size_t size, const std::uint8_t* other,
                                                 std::size_t otherSize, std::uint8_t* out, std::size_t maxSize,
                                                 unsigned seed) {
  XmlMutation mutation(seed);
  if (mutation.Below(4) || !mutation.Load(data, size)) return 0;  // libFuzzer asks for it every other time
  mutation.Graft(other, otherSize);
  return mutation.Save(out, maxSize);
}
