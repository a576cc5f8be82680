package org.plugin.protocols;

public class PluginWrapper {
    /** The class is the one of initPlugin. 0 is success, for a login all above it too. See below for the message. */
    public static native void nativeOnConfigResult(String className, int result, String message);
    public static native void nativeOnPayResult(String className, int result, String message);
    public static native void nativeOnLoginResult(String className, int result, String message);
    public static native void nativeOnLogoutResult(String className, int result, String message);

    /** Makes the channel's plugin: "org/plugin/plugins/NAME", with dots for Class.forName; null when there is none. */
    static Object initPlugin(String className) throws Exception {
        return Class.forName(className.replace('/', '.')).getDeclaredConstructor().newInstance();
    }
}
