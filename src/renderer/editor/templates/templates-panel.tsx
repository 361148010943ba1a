/*
 * Lists the saved templates with a search, a favourites switch and category chips, and opens the
 * dialog that links one to account groups. The search and filters live in one view object, which
 * listTemplates turns into the rows and chips on each render. Rows report back through two
 * callbacks: one opens the dialog, the other passes presses on a name to useNamePress.
 */
import './templates-panel.css';
import { useState } from 'react';
import type { Template } from '../../../shared/templates/template.ts';
import { templateMessages } from '../../../shared/templates/template-messages.ts';
import { useAccounts } from '../../stores/accounts-mirror.ts';
import { useTemplates } from '../../stores/templates-mirror.ts';
import { Icon } from '../../widgets/icon.tsx';
import { SearchField } from '../../widgets/search-field.tsx';
import { useT } from '../../words/use-t.ts';
import { useEditor, useEditorState } from '../controller/editor-context.ts';
import { LinkedAccounts } from './linked-accounts.tsx';
import { ALL_TEMPLATES, listTemplates } from './list-templates.ts';
import { templatePanelMessages } from './template-panel-messages.ts';
import { TemplateRow } from './template-row.tsx';
import { useNamePress } from './use-name-press.ts';

/** The user's looks, each one press away from the clip. */
export function TemplatesPanel() {
  const t = useT();
  const templates = useTemplates()?.templates;
  const accounts = useAccounts();
  const isDesigning = useEditorState(({ design }) => design !== null);
  // While a design is open this is null, and without a template on the clip it is undefined.
  // Neither equals a template's id, so no row is marked as applied.
  const appliedId = useEditorState(({ base, design }) => (design ? null : base?.present.template?.id));
  const { designNew } = useEditor();
  // One waiting press is shared by all rows, so a press on another name replaces it. The callback
  // also keeps its identity while the editor does, which lets the memoised rows skip renders as
  // the user types a search.
  const apply = useNamePress();
  const [view, setView] = useState(ALL_TEMPLATES);
  // The template whose links are being edited, or null while the dialog is closed.
  const [linking, setLinking] = useState<Template | null>(null);
  // This return has to stay below all the hooks, since React needs them called in the same order
  // on every render.
  if (!templates) return null;

  // The chips are lit by this category, not by view.category. If the view still asks for 'Sport'
  // and only Chat and Gaming exist, it is null, so the chip for all categories lights up.
  const { listed, categories, category } = listTemplates(templates, view);
  // Counts every group with the template, even one without members, which the dialog does not
  // list. Until there are accounts the count is 0.
  const linkedTo = (id: string) => accounts?.groups.filter(({ templateId }) => templateId === id).length ?? 0;
  return (
    <div className="sv-templates">
      <button type="button" className="btn sv-small" disabled={isDesigning} onClick={designNew}>
        <Icon name="i-plus" />
        {t(templateMessages.newTemplate)}
      </button>
      <header>
        <h4>{t(templatePanelMessages.savedTemplates)}</h4>
        <span className="sv-tag">{templates.length}</span>
      </header>
      <div className="sv-find-template">
        <SearchField
          label={t(templatePanelMessages.searchTemplates)}
          value={view.search}
          onChange={(search) => setView({ ...view, search })}
        />
        <button
          type="button"
          className={view.favoritesOnly ? 'btn sv-quiet sv-icon sv-small on' : 'btn sv-quiet sv-icon sv-small'}
          aria-label={t(templatePanelMessages.favoritesOnly)}
          title={t(templatePanelMessages.favoritesOnly)}
          aria-pressed={view.favoritesOnly}
          onClick={() => setView({ ...view, favoritesOnly: !view.favoritesOnly })}
        >
          <Icon name="i-star" />
        </button>
      </div>
      {categories.length > 0 && (
        <fieldset aria-label={t(templatePanelMessages.templateCategory)}>
          {[null, ...categories].map((name) => (
            <button
              key={name}
              type="button"
              className={name === category ? 'sv-chip on' : 'sv-chip'}
              aria-pressed={name === category}
              onClick={() => setView({ ...view, category: name })}
            >
              {name ?? t(templatePanelMessages.allCategories)}
            </button>
          ))}
        </fieldset>
      )}
      {listed.length > 0 ? (
        <ul>
          {listed.map((template) => (
            <TemplateRow
              key={template.id}
              template={template}
              isApplied={template.id === appliedId}
              linked={linkedTo(template.id)}
              onLink={setLinking}
              onName={apply}
            />
          ))}
        </ul>
      ) : (
        <div className="sv-nothing">
          <Icon name="i-template" />
          <p>{t(templatePanelMessages[templates.length > 0 ? 'noTemplateMatches' : 'noTemplates'])}</p>
        </div>
      )}
      {linking && accounts && (
        <LinkedAccounts template={linking} accounts={accounts} onClose={() => setLinking(null)} />
      )}
    </div>
  );
}
