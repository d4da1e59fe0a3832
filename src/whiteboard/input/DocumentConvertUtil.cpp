/*
 * Checks a file by its ending first and then by its size, with separate limits for images and
 * documents; the content is not looked at.
 */
#include "whiteboard/input/DocumentConvertUtil.h"

#include "runtime/object/Error.h"

namespace aulivo {

DocumentConvertUtil::Check DocumentConvertUtil::validateFile(const LocalFile& file)
{
    static const QStringList images{u"gif"_s, u"jpg"_s, u"jpeg"_s, u"jp2"_s, u"png"_s, u"bmp"_s, u"tiff"_s};
    static const QStringList documents{u"pdf"_s, u"doc"_s, u"docx"_s, u"ppt"_s, u"pptx"_s, u"xls"_s, u"xlsx"_s};

    const QString name = file.name();
    const QString extension = name.mid(name.lastIndexOf(u'.') + 1).toLower();
    const bool isImage = images.contains(extension);
    // Without a dot `extension` is the whole name, so a file called just `pdf` would pass.
    if (!name.contains(u'.') || !(isImage || documents.contains(extension)))
        return ERROR_FILE_TYPE;
    try {
        // A file of exactly the limit is still valid.
        return file.size() > (isImage ? IMAGE_UPLOAD_LIMIT_SIZE : DOCUMENT_UPLOAD_LIMIT) ? ERROR_FILE_SIZE : VALID_FILE;
    } catch (const Error&) {
        return ERROR_FILE_NOT_FOUND;
    }
}

}  // namespace aulivo
