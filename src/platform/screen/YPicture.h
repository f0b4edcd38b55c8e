#pragma once
#include "platform/core/YArchive.h"
#include "platform/core/YObject.h"
#include "platform/fwd.h"
#include "platform/screen/YTextFormat.h"

struct Y_Size {
  int width = 0, height = 0;
};  // twips

class Y_DrawOptions {
 public:
  Y_FIELD(int, StretchMode)  // this and the last two are for hosts that draw
  Y_FIELD(Y_ColorValue, BackgroundColor)
  void SetBackgroundColor(int systemColour);  // 5: white
  Y_FIELD(int, DimensioningReference)
  Y_FIELD(int, DimensioningLevel)
};

// Where a picture comes from, and its name there.
class Y_UniversalPictureName {
 public:
  Y_UniversalPictureName() = default;  // the empty name
  Y_UniversalPictureName(const Y_LStringW& source, const Y_LStringW& name) : m_source(source), m_name(name) {}
  const Y_LStringW& GetPictureSourceName() const { return m_source; }
  const Y_LStringW& GetPictureName() const { return m_name; }
  bool IsEmpty() const { return m_source.IsEmpty() && m_name.IsEmpty(); }
  Y_LStringW ToString() const;              // "source:name"; the empty name: ""
  bool FromString(const Y_LStringW& text);  // "" is the empty name; false: no ":" or an empty half, name then empty
  bool operator==(const Y_UniversalPictureName&) const = default;

 private:
  Y_LStringW m_source, m_name;
};

class Y_Picture : public IObject {  // files, and drawings of the host's technique modules
  Y_CLASS(Y_Picture)
  static std::unique_ptr<Y_Picture> CreateFromArchiveRaw(Y_Error& error, const Y_LStringW& extension,
                                                         Y_Archive& archive);
  static std::unique_ptr<Y_Picture> CreateFromFile(const Y_FileName& file, Y_Error& error);
  virtual std::unique_ptr<Y_Picture> Clone() const = 0;
  virtual bool IsDrawing() const { return false; }
  virtual Y_LStringW GetExtension() const = 0;                                   // ".jpg", ".png" ...: its own format
  virtual bool StoreToArchiveRaw(Y_Archive& archive, Y_Error& error) const = 0;  // in its own format
  virtual std::unique_ptr<Y_Pixmap> ToPixmap(const Y_Size& size, int colours, const Y_DrawOptions& options,
                                             Y_Error& error) const = 0;  // null: failed
  bool StoreToFile(const Y_FileName& file, Y_Error& error) const;        // in its own format
  bool StoreToPixmap(const Y_FileName& file, const Y_Size& size, int colours, const Y_DrawOptions& options,
                     Y_Error& error) const;  // in the file's format
};

class Y_Pixmap : public Y_Picture {  // holds the encoded file; pixels exist only while it works
  Y_CLASS(Y_Pixmap)
  // JPEG, PNG, GIF or BMP: the bytes decide, not the extension.
  bool LoadFromArchiveRaw(Y_Archive& archive, const Y_LStringW& extension, Y_Error& error);
  bool StoreToArchiveRawAs(Y_Archive& archive, const Y_LStringW& extension, Y_Error& error) const;  // not as BMP
  Y_Size GetSize() const;  // at 96 dots per inch
  std::unique_ptr<Y_Picture> Clone() const override;
  Y_LStringW GetExtension() const override;
  bool StoreToArchiveRaw(Y_Archive& archive, Y_Error& error) const override;
  std::unique_ptr<Y_Pixmap> ToPixmap(const Y_Size& size, int colours, const Y_DrawOptions& options,
                                     Y_Error& error) const override;

 private:
  Y_Archive m_file;
};
