#include "skins/Captions.h"

#include <array>

namespace aulivo::captions {
namespace {

struct Caption {
    const char* key;
    std::array<const char*, 6> words;  // in the order of `locales`
};

constexpr std::array locales = {"en_US", "ja_JP", "zh_CN", "zh_TW", "th_TH", "id_ID"};

// clang-format off
constexpr Caption table[] = {
    {"auto",         {"Auto", "自動", "自动", "自動", "อัตโนมัติ", "Otomatis"}},
    {"back",         {"Back", "戻る", "返回", "返回", "กลับ", "Kembali"}},
    {"backCamera",   {"Back camera", "背面カメラ", "后置摄像头", "後鏡頭", "กล้องหลัง", "Kamera belakang"}},
    {"cameraLocked", {"The camera can't be changed while you speak", "発言中はカメラを切り替えられません", "发言时无法切换摄像头", "發言時無法切換鏡頭", "เปลี่ยนกล้องขณะพูดไม่ได้", "Kamera tidak dapat diganti saat Anda berbicara"}},
    {"cancel",       {"Cancel", "キャンセル", "取消", "取消", "ยกเลิก", "Batal"}},
    {"check",        {"Network check", "環境チェック", "环境检测", "環境檢測", "ตรวจเครือข่าย", "Cek jaringan"}},
    {"close",        {"Close", "閉じる", "关闭", "關閉", "ปิด", "Tutup"}},
    {"contents",     {"Contents", "コンテンツ一覧", "内容列表", "內容列表", "รายการเนื้อหา", "Daftar konten"}},
    {"decline",      {"Decline", "辞退する", "拒绝", "拒絕", "ปฏิเสธ", "Tolak"}},
    {"details",      {"Details", "詳細結果", "详细结果", "詳細結果", "รายละเอียด", "Rincian"}},
    {"end",          {"End", "終了", "结束", "結束", "จบ", "Selesai"}},
    {"endSpeaking",  {"End speaking", "発言を終了", "结束发言", "結束發言", "จบการพูด", "Akhiri bicara"}},
    {"enter",        {"Enter", "入室", "进入", "進入", "เข้าร่วม", "Masuk"}},
    {"frontCamera",  {"Front camera", "前面カメラ", "前置摄像头", "前鏡頭", "กล้องหน้า", "Kamera depan"}},
    {"history",      {"History", "視聴履歴", "观看记录", "觀看記錄", "ประวัติการชม", "Riwayat"}},
    {"interrupt",    {"Stop and show result", "中止して結果を表示", "停止并显示结果", "停止並顯示結果", "หยุดและแสดงผล", "Hentikan, lihat hasil"}},
    {"key",          {"Enter key", "キー入力", "输入密钥", "輸入金鑰", "ป้อนรหัส", "Masukkan kunci"}},
    {"leave",        {"Leave", "退室", "退出", "退出", "ออก", "Keluar"}},
    {"login",        {"Log in", "ログイン", "登录", "登入", "เข้าสู่ระบบ", "Masuk"}},
    {"mail",         {"Send by mail", "メールで送る", "用邮件发送", "以郵件傳送", "ส่งทางอีเมล", "Kirim lewat email"}},
    {"menu",         {"Menu", "メニュー", "菜单", "選單", "เมนู", "Menu"}},
    {"no",           {"No", "いいえ", "否", "否", "ไม่ใช่", "Tidak"}},
    {"off",          {"Off", "オフ", "关", "關", "ปิด", "Mati"}},
    {"on",           {"On", "オン", "开", "開", "เปิด", "Nyala"}},
    {"participate",  {"Join in", "参加する", "参与", "參與", "เข้าร่วม", "Ikut bicara"}},
    {"send",         {"Send", "送信", "发送", "傳送", "ส่ง", "Kirim"}},
    {"skip",         {"Skip", "スキップ", "跳过", "跳過", "ข้าม", "Lewati"}},
    {"startCheck",   {"Start the check", "チェック開始", "开始检测", "開始檢測", "เริ่มตรวจสอบ", "Mulai cek"}},
    {"yes",          {"Yes", "はい", "是", "是", "ใช่", "Ya"}},
};
// clang-format on

std::size_t columnOf(const QString& locale)
{
    const auto* const found = std::ranges::find(locales, locale.toStdString());
    return found == locales.end() ? 0 : found - locales.begin();
}

}  // namespace

QString find(const QString& words, const QString& locale)
{
    QStringList all = words.split(u' ');
    for (QString& word : all) {
        const auto* const row = std::ranges::find(table, word.toStdString(), &Caption::key);
        if (row != std::end(table))
            word = QString::fromUtf8(row->words[columnOf(locale)]);
    }
    return all.join(u' ');
}

QString fontFamily(const QString& locale)
{
    if (locale == u"th_TH")
        return QStringLiteral("THKrub");
    if (locale == u"zh_TW")
        return QStringLiteral("NotoSansTC");
    return locale.startsWith(u"zh") ? QStringLiteral("Simsun") : QStringLiteral("_ゴシック");
}

}  // namespace aulivo::captions
