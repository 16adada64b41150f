/*
 * Shows the pages of one knowledge entry and turns between them. Show sets the entry and starts at
 * the first page; TurnPage checks the bounds before moving, so Refresh can index the pages without
 * a check of its own. Refresh sets the contents, while the separate Play methods add sound and
 * motion.
 */
#include "collection/screens/PnlKnowledge.h"

#include "data/configs/KnowledgeConfig.h"
#include "shell/AudioManager.h"
#include "shell/ui/PanelEffects.h"

namespace sixfold {

using namespace effects;

void PnlKnowledge::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("group", group, ".")("txtTitle", txtTitle)("txtContent", txtContent)("txtPage", txtPage);
  fields("imgPicture", imgPicture)("btnPrev", btnPrev)("btnNext", btnNext);
  fields("enterFade", enterFade)("pageFadeDuration", pageFadeDuration);
  fields("pictureZoom", pictureZoom)("pictureZoomDuration", pictureZoomDuration);
  fields.On<&PnlKnowledge::OnBtnPrevClick>().On<&PnlKnowledge::OnBtnNextClick>().On<&PnlKnowledge::OnBtnCloseClick>();
}

// Has to be read before the first Refresh replaces the sprite.
void PnlKnowledge::Awake() { defaultPicture = imgPicture->GetSprite(); }

void PnlKnowledge::Show(const KnowledgeConfig* knowledgeConfig) {
  config = knowledgeConfig;
  // Closing here also keeps Refresh from reading page 0 of an empty list.
  if (!config || config->pages.empty()) return Close();
  pageIndex = 0;
  PlayEntrance();
  Refresh();
}

void PnlKnowledge::PlayEntrance() {
  AudioManager::PlayPageSound();
  FadeIn(group, enterFade);
  ZoomFrom(imgPicture->GetNode(), pictureZoom, pictureZoomDuration);
}

void PnlKnowledge::Refresh() {
  const int pages = int(config->pages.size());
  const KnowledgePage& page = config->pages[size_t(pageIndex)];
  txtTitle->SetText(config->title);
  txtContent->SetText(page.text);
  imgPicture->SetSprite(page.image ? page.image.Get() : defaultPicture);
  // A single page needs no counter; the arrows below likewise vanish at either end.
  txtPage->SetActive(pages > 1);
  txtPage->SetText(Format("{0}/{1}", pageIndex + 1, pages));
  btnPrev->SetActive(pageIndex > 0);
  btnNext->SetActive(pageIndex < pages - 1);
}

void PnlKnowledge::TurnPage(int step) {
  PlayClickSound();
  const int target = pageIndex + step;
  // A step past either end does nothing beyond the click sound.
  if (!config || target < 0 || target >= std::ssize(config->pages)) return;
  pageIndex = target;
  AudioManager::PlayPageSound();
  Refresh();
  PlayPageTransition();
}

void PnlKnowledge::PlayPageTransition() {
  FadeIn(imgPicture, pageFadeDuration);
  // Starts closer to full size than the entrance does, so turning a page feels lighter than
  // opening the entry.
  ZoomFrom(imgPicture->GetNode(), 0.97f, pageFadeDuration);
  FadeIn(txtContent, pageFadeDuration);
}

void PnlKnowledge::OnBtnCloseClick() {
  PlayClickSound();
  Close();
}

}  // namespace sixfold
