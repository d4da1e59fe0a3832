/*
 * Loads a small XML file and keeps its text as the version. A file that can't be parsed still
 * counts as loaded, with an empty version, while a failed load passes the loader's own event on,
 * so that listeners hear the type of error they registered for.
 */
#include "app/BuildVersion.h"

#include "runtime/encoding/XmlNode.h"
#include "runtime/event/ErrorEvent.h"
#include "runtime/object/Error.h"

namespace aulivo {

void BuildVersion::load()
{
    // Held as a member, so that the loader outlives this call until its answer comes.
    _loader = make<HttpLoader>();
    _loader->addEventListener(HttpLoader::complete, {this, [this] {
                                                         try {
                                                             _version = XmlNode::parse(_loader->text()).text();
                                                         } catch (const Error&) {
                                                             _version.clear();
                                                         }
                                                         dispatchEvent(COMPLETE);
                                                     }});
    _loader->addEventListener({ErrorEvent::ioError, ErrorEvent::securityError},
                              {this, [this](Event& event) { dispatchEvent(share(&event)); }});
    _loader->load({.url = "assets/buildVersion.xml"});
}

}  // namespace aulivo
