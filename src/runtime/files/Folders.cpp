/*
 * Finds the folder of the files that come with the client and the one for what it keeps. A folder
 * set by hand goes before the search, which runs anew at each call.
 */
#include "runtime/files/Folders.h"

#include <QCoreApplication>
#include <QDir>
#include <QFile>
#include <QStandardPaths>

namespace aulivo::folders {
namespace {

QString& chosenPackage()
{
    // Made at first use, so it is ready even for callers that run during static initialization.
    static QString folder;
    return folder;
}

QString& chosenStorage()
{
    static QString folder;
    return folder;
}

}  // namespace

QString package()
{
    if (!chosenPackage().isEmpty())
        return chosenPackage();
    QDir folder(QCoreApplication::applicationDirPath());
    if (const QString installed = folder.filePath(QStringLiteral("../share/aulivo")); QDir(installed).exists("assets"))
        return QDir::cleanPath(installed);
    // Beside the program or further up while it is being built
    while (!folder.exists(QStringLiteral("assets")) && folder.cdUp()) {
    }
    // If no parent has "assets", this is the topmost folder reached, not an empty path.
    return folder.path();
}

QString storage()
{
    if (!chosenStorage().isEmpty())
        return chosenStorage();
    QString folder = QStandardPaths::writableLocation(QStandardPaths::AppDataLocation);
#ifndef NDEBUG
    folder += u"-debug"_s;  // what people keep is not for trying things out
#endif
    // Permissions are narrowed only when the folder is created here; an existing one keeps its
    // own.
    if (!QDir(folder).exists() && QDir().mkpath(folder))
        QFile::setPermissions(folder, QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
    return folder;
}

void setPackage(const QString& folder)
{
    chosenPackage() = folder;
}

void setStorage(const QString& folder)
{
    chosenStorage() = folder;
}

}  // namespace aulivo::folders
