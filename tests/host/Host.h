#pragma once

#include "member/Member.h"
#include "service/seminar/Script.h"

namespace aulivo::testing {

/// Takes part in a seminar as one of its hosts and does what its script says. No screen of the client has buttons for
/// these things, so this is where they can be tried.
///
///     Host host(gateway);
///     host.joins("Carl");
///     host.script().play("publish studio");
class Host final {
public:
    using Report = std::function<void(const QString& line)>;

    explicit Host(QString gateway, Report report = [](const auto&) {});  ///< reports what comes of the script

    [[nodiscard]] bool joins(const QString& name);
    [[nodiscard]] service::Script& script() { return *_script; }

private:
    void teachEncoders();
    void teachSharing();
    void teachMovies();
    void teachAudience();
    void teachHosts();
    void teachFiles();
    void hearEncoders();
    void hearSharing();
    void hearMovies();
    void hearAudience();
    void hearHosts();
    void hearFiles();
    void reportTypes(EventSource& source, const QStringList& types);

    Member _member;
    Report _report;
    std::shared_ptr<Object> _ears = make<Object>();  // the models may outlive this host
    std::shared_ptr<service::Script> _script = make<service::Script>();
};

}  // namespace aulivo::testing
