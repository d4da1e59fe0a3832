/// Puts a few contents of the stand-in service into the client's history: "write_history <server>".

#include <QCoreApplication>
#include <QDateTime>

#include "app/AmfUtil.h"
#include "app/localData/DocumentData.h"
#include "app/localData/LocalDataAccessor.h"
#include "app/localData/OndemandData.h"
#include "runtime/object/Singletons.h"

using namespace aulivo;

// Fills the history through one store, which is opened once and closed before the singletons are
// cleared. Without exactly one argument it ends with 2 and touches no data.
int main(int argc, char** argv)
{
    const QCoreApplication application(argc, argv);
    QCoreApplication::setApplicationName("Aulivo");  // the client's own data folder
    if (argc != 2)
        return 2;
    // The gateway is worked out once from the server given, so the entries all lead to the same
    // service.
    const QString gateway = AmfUtil::addLiveAmfPath(QString::fromLocal8Bit(argv[1]));
    // One moment is taken for the dated entries, so they don't differ by the time it takes to
    // write them.
    const Date today{static_cast<double>(QDateTime::currentMSecsSinceEpoch())};

    LocalDataAccessor store;
    store.init();
    store.updateOndemand({"How we built a seminar client", "A recorded seminar", "recording", gateway, 150, today});
    // This entry differs from the others in having a very long title and no date.
    store.updateOndemand({"セミナーの始め方：発表者のための長い長い題名の例", "録画", "guarded", gateway, 120, {}});
    store.updateOndemand({"Not for everybody", "", "private", gateway, 120, today});
    store.updateOndemand({"A recording whose data is lost", "", "broken", gateway, 3725, today});
    store.updateOndemand({"A recording that was withdrawn", "", "withdrawn", gateway, 60, today});
    store.updateDocument({"Handout", "The slides of the seminar", "document", gateway, today});
    store.close();
    Singletons::clear();
    return 0;
}
