package com.zozereror.game;

public class VantorixSDK {
    /** Analytics: what players do. */
    static void trackRegistration(String uuid, String id, int first, int second) {
        Notes.add("VantorixSDK.trackRegistration", uuid, id, first, second);
    }
    static void trackRoleCreate(String uuid, String id, String server, int level, String name) {
        Notes.add("VantorixSDK.trackRoleCreate", uuid, level, name);
    }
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

    static void trackPartnerCreate(String key, String type, String name) {
        Notes.add("VantorixSDK.trackPartnerCreate", key, type, name);
    }
    static void trackPartnerLevelUp(String key, String type, String name, int level) {
        Notes.add("VantorixSDK.trackPartnerLevelUp", key, type, name, level);
    }
    static void trackPartnerAdvanced(String key, String type, String name, int level) {
        Notes.add("VantorixSDK.trackPartnerAdvanced", key, type, name, level);
    }
    static void trackUsePartner(String key, String type, String name) {
        Notes.add("VantorixSDK.trackUsePartner", key, type, name);
    }

    static void trackLearnSkill(String skill, String type) { Notes.add("VantorixSDK.trackLearnSkill", skill, type); }
    static void trackSkillLevelUp(String skill, String type, int level) {
        Notes.add("VantorixSDK.trackSkillLevelUp", skill, type, level);
    }
    static void trackUseSkill(String skill, String type) { Notes.add("VantorixSDK.trackUseSkill", skill, type); }

    static void trackGetEquipment(String key, String type) { Notes.add("VantorixSDK.trackGetEquipment", key, type); }
    static void trackEquipmentLevelUp(String key, String type, int level) {
        Notes.add("VantorixSDK.trackEquipmentLevelUp", key, type, level);
    }
    static void trackUseEquipment(String key, String type) { Notes.add("VantorixSDK.trackUseEquipment", key, type); }
    static void trackEquipmentAbort(String key, String type) {
        Notes.add("VantorixSDK.trackEquipmentAbort", key, type);
    }
}
