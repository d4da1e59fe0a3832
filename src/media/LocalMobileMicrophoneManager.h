#pragma once

namespace aulivo {

/// The microphone of a phone or tablet, and whether others hear it.
class LocalMobileMicrophoneManager {
public:
    static void init();                ///< no microphone is chosen, nothing is muted
    static void release();             ///< no microphone is open; the user's choices hold
    static void prepareEnterToLive();  ///< chooses the first microphone

    [[nodiscard]] static bool canEchoCancel();
    [[nodiscard]] static bool isUseEchoCancel();
    static void setIsUseEchoCancel(bool isUsed);
    [[nodiscard]] static double gain();    ///< 0 to 100
    static void changeGain(double value);  ///< at 0 the center server mutes the own user
    static void repeatOrder();             ///< if muted: the center server forgets that with each connection
};

}  // namespace aulivo
