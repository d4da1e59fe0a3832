#include "app/Toolkit.h"

#include "app/MobileLanguageManager.h"
#include "core/LanguageType.h"
#include "core/OSTypeUtils.h"
#include "skins/ModalViewBackgroundSkin.h"
#include "skins/PopoverPanelSkin.h"
#include "skins/SkinConst.h"
#include "skins/TextInputSkin.h"
#include "ui/QZMobileApplication.h"
#include "ui/QZMobileUtil.h"
#include "ui/QZNotify.h"
#include "ui/QZTextInput.h"
#include "ui/parts.h"

namespace aulivo::toolkit {

std::shared_ptr<QZScreen> createLayers(QZContainer& root)
{
    const auto application = QZMobileApplication::getInstance();
    QZTextInput::DEFAULT_SKIN = [] { return make<TextInputSkin>(); };
    application->popoverPanelSkinClass = [] { return make<PopoverPanelSkin>(); };
    application->modalViewBackgroundSkinClass = [] { return make<ModalViewBackgroundSkin>(); };

    const auto layers = make<QZScreen>();
    layers->containment = Containment::Uncontained;
    root.addChild(layers);
    const auto addLayer = [&] {
        auto layer = make<QZScreen>();
        layers->addChild(layer);
        return layer;
    };
    application->setMainContainer(addLayer());
    application->setModalContainer(addLayer());
    application->setPopoverContainer(addLayer());
    application->setMaskingContainer(addLayer());
    application->setPopupContainer(addLayer());
    application->setNotifyContainer(addLayer());

    application->popoverContainer()->setFilters({parts::shadow()});
    return layers;
}

void speak(const QString& locale)
{
    if (locale == LanguageType::th_TH)
        QZMobileUtil::DEFAULT_FONT = QStringLiteral("THKrub");
    else if (locale == LanguageType::zh_TW)  // its letters and commas look different
        QZMobileUtil::DEFAULT_FONT = QStringLiteral("NotoSansTC");
    else if (OSTypeUtils::isAndroid() && locale != LanguageType::zh_CN)
        QZMobileUtil::DEFAULT_FONT = QStringLiteral("NotoSansCJK");
    else
        QZMobileUtil::DEFAULT_FONT = MobileLanguageManager::getInstance()->defaultFontFamily();
    QZMobileUtil::DEFAULT_EMBED_FONTS = locale == LanguageType::th_TH || OSTypeUtils::isAndroid();

    QZNotify::style().backgroundClass = [] { return SkinConst::NoticeWindowSkin().upClass.create(); };
    QZNotify::style().padding = QZMobileUtil::optimizeSize(50);
}

}  // namespace aulivo::toolkit
