#pragma once

#include <QString>
#include <exception>

namespace aulivo {

/// An error with a text for people and a number for programs.
class Error : public std::exception {
public:
    explicit Error(QString message = {}, int id = 0);

    [[nodiscard]] const QString& message() const { return _message; }
    [[nodiscard]] int id() const { return _id; }
    [[nodiscard]] const char* what() const noexcept override { return _utf8.constData(); }

private:
    QString _message;
    QByteArray _utf8;
    int _id;
};

}  // namespace aulivo
