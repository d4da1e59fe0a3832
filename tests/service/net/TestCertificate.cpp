/*
 * Has the openssl program make an authority and a certificate signed by it, then loads the
 * server's certificate and key for TLS sockets. The files live in a temporary folder that goes
 * with the object. trust() changes the default TLS configuration of the whole process, and the
 * destructor puts the former one back.
 */
#include "service/net/TestCertificate.h"

#include <QFile>
#include <QProcess>

#include "runtime/object/Error.h"
#include "runtime/object/Singletons.h"

namespace aulivo::service {
namespace {

const QStringList newCertificate = {"req",    "-x509", "-newkey", "ec", "-pkeyopt", "ec_paramgen_curve:prime256v1",
                                    "-nodes", "-days", "30"};
const QStringList asAuthority = {"-subj", "/CN=Aulivo test authority", "-keyout", "ca.key", "-out", "ca.pem"};
// At 1460 bytes a packet, this comment alone fills two and begins a third.
const QString severalPackets(3000, u'x');  // as real ones with their authorities'
const QStringList forLocalhost = {"-subj",   "/CN=localhost",
                                  "-keyout", "server.key",
                                  "-out",    "server.pem",
                                  "-CA",     "ca.pem",
                                  "-CAkey",  "ca.key",
                                  "-addext", "subjectAltName=DNS:localhost,IP:127.0.0.1",
                                  "-addext", "basicConstraints=critical,CA:FALSE",
                                  "-addext", "nsComment=" + severalPackets};

}  // namespace

std::shared_ptr<TestCertificate> TestCertificate::instance()
{
    return Singletons::get<TestCertificate>([] { return make<TestCertificate>(); });
}

TestCertificate::TestCertificate()
{
    // The authority comes first: the second run signs with its ca.pem and ca.key.
    run(newCertificate + asAuthority);
    run(newCertificate + forLocalhost);
    _certificate = QSslCertificate(read("server.pem"));
    _key = QSslKey(read("server.key"), QSsl::Ec);
}

TestCertificate::~TestCertificate()
{
    QSslConfiguration::setDefaultConfiguration(_before);
}

QString TestCertificate::authorityFile() const
{
    return _folder.filePath("ca.pem");
}

void TestCertificate::trust()
{
    // Built on the configuration from before, so calling this twice doesn't add the authority
    // twice.
    auto configuration = _before;
    configuration.addCaCertificate(QSslCertificate(read("ca.pem")));
    QSslConfiguration::setDefaultConfiguration(configuration);
}

void TestCertificate::run(const QStringList& openssl) const
{
    QProcess process;
    process.setWorkingDirectory(_folder.path());
    process.start("openssl", openssl);
    // Also false when openssl can't be started; the message then ends without a reason from it.
    if (!process.waitForFinished() || process.exitCode() != 0)
        throw Error(u"No certificate for the test service: "_s + QString::fromUtf8(process.readAllStandardError()));
}

QByteArray TestCertificate::read(const QString& name) const
{
    QFile file(_folder.filePath(name));
    return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
}

}  // namespace aulivo::service
