package com.zozereror.game;

public class VantorixSDK {
    static void trackSignin(String uuid, String id, String server, int level) {
        Notes.add("VantorixSDK.trackSignin", uuid, level);
    }
    static void trackLevelUp(int level) { Notes.add("VantorixSDK.trackLevelUp", level); }
    static void trackObtainCoin(String currency, int amount, String place, String what) {
        Notes.add("VantorixSDK.trackObtainCoin", currency, amount, place, what);
    }
    static void trackConsumeCoin(String currency, int amount, String place, String what) {
        Notes.add("VantorixSDK.trackConsumeCoin", currency, amount, place, what);
    }
    static void trackPayMent(String order, String product, int price, int diamonds, String provider, String currency) {
        Notes.add("VantorixSDK.trackPayMent", product, price, diamonds, provider, currency);
    }
}
