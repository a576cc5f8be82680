package org.plugin.protocols;

public class PluginWrapper {
    public static native void nativeOnConfigResult(String className, int result, String message);
    public static native void nativeOnPayResult(String className, int result, String message);
    public static native void nativeOnLoginResult(String className, int result, String message);
    public static native void nativeOnLogoutResult(String className, int result, String message);

    static Object initPlugin(String className) throws Exception {
        return Class.forName(className.replace('/', '.')).getDeclaredConstructor().newInstance();
    }
}
