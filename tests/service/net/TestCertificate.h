#pragma once

#include <QSslCertificate>
#include <QSslConfiguration>
#include <QSslKey>
#include <QTemporaryDir>

#include "runtime/object/Object.h"

namespace aulivo::service {

/// An authority of this process's own and the certificate it gave to "localhost" and 127.0.0.1, made at first use.
class TestCertificate final : public Object {
public:
    static std::shared_ptr<TestCertificate> instance();

    TestCertificate();
    ~TestCertificate() override;

    [[nodiscard]] const QSslCertificate& certificate() const { return _certificate; }
    [[nodiscard]] const QSslKey& key() const { return _key; }
    [[nodiscard]] QString authorityFile() const;  ///< for other programs; gone with this object

    /// Makes this process accept the certificate, as long as this object lives.
    void trust();

private:
    void run(const QStringList& openssl) const;
    [[nodiscard]] QByteArray read(const QString& file) const;

    QTemporaryDir _folder;
    QSslCertificate _certificate;
    QSslKey _key;
    QSslConfiguration _before = QSslConfiguration::defaultConfiguration();
};

}  // namespace aulivo::service
