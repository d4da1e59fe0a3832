#pragma once

#include <QString>
#include <memory>
#include <vector>

namespace aulivo {

/// An element of an XML document. What is not there reads as an element without name, text, attributes and children.
/// Comments and processing instructions are dropped, texts lose the white space around them.
class XmlNode {
public:
    /// The root element. Throws Error when the text is not well-formed. Nothing outside the text is ever fetched.
    [[nodiscard]] static XmlNode parse(const QString& text);

    explicit operator bool() const { return _element != nullptr; }

    [[nodiscard]] QString name() const;  ///< without its prefix
    [[nodiscard]] QString namespaceUri() const;
    [[nodiscard]] QString text() const;                          ///< the element's own, without its children's
    [[nodiscard]] QString attribute(const QString& name) const;  ///< "" when missing

    [[nodiscard]] std::vector<XmlNode> children() const;
    [[nodiscard]] std::vector<XmlNode> children(const QString& name) const;  ///< in whatever namespace
    [[nodiscard]] std::vector<XmlNode> children(const QString& namespaceUri, const QString& name) const;
    [[nodiscard]] XmlNode child(const QString& name) const;  ///< the first
    [[nodiscard]] XmlNode child(const QString& namespaceUri, const QString& name) const;

private:
    struct Element;
    class Reader;

    std::shared_ptr<const Element> _element;
};

}  // namespace aulivo
