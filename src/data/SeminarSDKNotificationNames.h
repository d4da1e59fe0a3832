/*
 * Holds the keys by which the code that posts a notification and the code that listens for it find
 * each other: both sides use the same constant. The names follow a session from joining, through a
 * change of relay and servers connected later, to leaving. Will names mark a start, Did and
 * DidError names the outcome of a step, and DidEnd names the close of an action. As inline static
 * members, the constants are one object each, however many sources include the header.
 */
#pragma once

#include "core/Utils.h"

namespace aulivo {

/// What the session layer announces through the notification center. Posts go out at once, and nothing is sent along
/// but the notification's object.
struct SeminarSDKNotificationNames {
    // Joining a live seminar; the object is the connect action, for a failed connection its reason
    static inline const InternedName nWillStartConnectLiveAction = Utils::intern("nWillStartConnectLiveAction");
    // The protocol check and the connection have separate names, so this one says nothing yet
    // about nDidConnectToCenterServer.
    static inline const InternedName nDidCheckProtocolToCenterServer = Utils::intern("nDidCheckProtocolToCenterServer");
    // Success and failure are two names, not one name with a flag; a listener that must see both
    // outcomes has to register for both.
    static inline const InternedName nDidErrorCheckProtocolToCenterServer =
        Utils::intern("nDidErrorCheckProtocolToCenterServer");
    static inline const InternedName nDidCheckProtocolToWhiteboardServer =
        Utils::intern("nDidCheckProtocolToWhiteboardServer");
    static inline const InternedName nDidErrorCheckProtocolToWhiteboardServer =
        Utils::intern("nDidErrorCheckProtocolToWhiteboardServer");
    static inline const InternedName nDidConnectToCenterServer = Utils::intern("nDidConnectToCenterServer");
    static inline const InternedName nDidErrorConnectToCenterServer = Utils::intern("nDidErrorConnectToCenterServer");
    // This group names only the connection to the streaming server. The names for its protocol
    // check stand further down, with the action that connects it later.
    static inline const InternedName nDidConnectToStreamingServer = Utils::intern("nDidConnectToStreamingServer");
    static inline const InternedName nDidErrorConnectToStreamingServer =
        Utils::intern("nDidErrorConnectToStreamingServer");
    static inline const InternedName nDidConnectToWhiteboardServer = Utils::intern("nDidConnectToWhiteboardServer");
    static inline const InternedName nDidErrorConnectToWhiteboardServer =
        Utils::intern("nDidErrorConnectToWhiteboardServer");
    static inline const InternedName nDidConnectToRelayServer = Utils::intern("nDidConnectToRelayServer");
    static inline const InternedName nDidErrorConnectToRelayServer = Utils::intern("nDidErrorConnectToRelayServer");
    // Has no error counterpart: how the single steps went is told by the names above.
    static inline const InternedName nDidEndConnectLiveAction = Utils::intern("nDidEndConnectLiveAction");
    // Changing the relay server
    static inline const InternedName nWillChangeRelayServer = Utils::intern("nWillChangeRelayServer");
    // A different key from nDidCheckProtocolToRelayServer in the last group; a listener for one
    // does not hear the other.
    static inline const InternedName nDidCheckProtocolToChangeRelayServer =
        Utils::intern("nDidCheckProtocolToChangeRelayServer");
    static inline const InternedName nDidChangeRelayServer = Utils::intern("nDidChangeRelayServer");

    // Servers connected later, each by an action of its own; the end carries the own pid
    static inline const InternedName nWillStartConnectLiveStreamingServerAction =
        Utils::intern("nWillStartConnectLiveStreamingServerAction");
    static inline const InternedName nDidCheckProtocolToStreamingServer =
        Utils::intern("nDidCheckProtocolToStreamingServer");
    static inline const InternedName nDidErrorCheckProtocolToStreamingServer =
        Utils::intern("nDidErrorCheckProtocolToStreamingServer");
    // The object is a pid here and not the action, so a handler shared with the start name must
    // not treat both objects alike.
    static inline const InternedName nDidEndConnectLiveStreamingServerAction =
        Utils::intern("nDidEndConnectLiveStreamingServerAction");
    static inline const InternedName nWillStartConnectLiveFMLEManagerServerAction =
        Utils::intern("nWillStartConnectLiveFMLEManagerServerAction");
    static inline const InternedName nDidCheckProtocolToFMLEManagerServer =
        Utils::intern("nDidCheckProtocolToFMLEManagerServer");
    static inline const InternedName nDidErrorCheckProtocolToFMLEManagerServer =
        Utils::intern("nDidErrorCheckProtocolToFMLEManagerServer");
    // Within this group, only the FMLE manager server has names for both the check and the
    // connection, each with an error name beside it.
    static inline const InternedName nDidConnectToFMLEManagerServer = Utils::intern("nDidConnectToFMLEManagerServer");
    static inline const InternedName nDidErrorConnectToFMLEManagerServer =
        Utils::intern("nDidErrorConnectToFMLEManagerServer");
    static inline const InternedName nDidEndConnectLiveFMLEManagerServerAction =
        Utils::intern("nDidEndConnectLiveFMLEManagerServerAction");
    static inline const InternedName nWillStartConnectLiveMovieServerAction =
        Utils::intern("nWillStartConnectLiveMovieServerAction");
    // No protocol check is named for the movie server; between the start and the end of its action
    // there are only the two outcomes of the connection.
    static inline const InternedName nDidConnectToMovieServer = Utils::intern("nDidConnectToMovieServer");
    static inline const InternedName nDidErrorConnectToMovieServer = Utils::intern("nDidErrorConnectToMovieServer");
    static inline const InternedName nDidEndConnectLiveMovieServerAction =
        Utils::intern("nDidEndConnectLiveMovieServerAction");

    // Leaving a live seminar; the object is the disconnect action
    static inline const InternedName nWillDisconnectSeminar =
        Utils::intern("SeminarSDKNotificationNames.nWillDisconnectSeminar");
    // Each kind of server has its own name for the disconnection, so a listener can react to one
    // server without waiting for nDidDisconnectSeminar. Unlike joining, leaving has no error
    // names.
    static inline const InternedName nDidDisconnectFromCenterServer = Utils::intern("nDidDisconnectFromCenterServer");
    static inline const InternedName nDidDisconnectFromRelayServer = Utils::intern("nDidDisconnectFromRelayServer");
    static inline const InternedName nDidDisconnectFromStreamingServer =
        Utils::intern("nDidDisconnectFromStreamingServer");
    static inline const InternedName nDidDisconnectFromWhiteboardServer =
        Utils::intern("nDidDisconnectFromWhiteboardServer");
    static inline const InternedName nDidDisconnectFromMovieServer = Utils::intern("nDidDisconnectFromMovieServer");
    // The text carries the struct's name as a prefix, as nWillDisconnectSeminar does, while the
    // server names between them have none. Anything that goes by the text needs the full string,
    // not just the identifier.
    static inline const InternedName nDidDisconnectSeminar =
        Utils::intern("SeminarSDKNotificationNames.nDidDisconnectSeminar");

    // Settings
    static inline const InternedName nAkamaiConfigurationWillSet = Utils::intern("nAkamaiConfigurationWillSet");
    static inline const InternedName nAkamaiConfigurationDidSet = Utils::intern("nAkamaiConfigurationDidSet");
    // The dotted prefix is part of the key, so the text differs from the identifier here as well.
    static inline const InternedName nDidLiveDefineInitialize =
        Utils::intern("quazel.tolvo4.foundation.SeminarDefine.nDidLiveDefineInitialize");

    // Nobody posts these yet
    static inline const InternedName nDidCheckProtocolToRelayServer = Utils::intern("nDidCheckProtocolToRelayServer");
    static inline const InternedName nDidErrorCheckProtocolToRelayServer =
        Utils::intern("nDidErrorCheckProtocolToRelayServer");
    static inline const InternedName nDidErrorChangeRelayServer = Utils::intern("nDidErrorChangeRelayServer");
    static inline const InternedName nDidDisconnectFromFMLEManagerServer =
        Utils::intern("nDidDisconnectFromFMLEManagerServer");
    static inline const InternedName nDidErrorLiveDefineReferBeforeInitialize =
        Utils::intern("quazel.tolvo4.foundation.SeminarDefine.nDidErrorLiveDefineReferBeforeInitialize");
};

}  // namespace aulivo
